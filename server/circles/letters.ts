const order = new Intl.Collator('zh-CN-u-co-pinyin')
/** The first character of each letter, in the order of Pinyin; none begins with I, U or V. */
const starts = [...'吖八嚓咑妸发旮哈丌咔垃妈拏噢妑七呥仨他屲夕丫帀'].map((start, n) => ({ start, letter: 'abcdefghjklmnopqrstwxyz'.charAt(n) })).reverse()
/** Read differently as the first character of a name than in a dictionary */
const names: Record<string, string> = { 厦: 'x', 长: 'c', 六: 'l' }

/** The letter "a" to "z" under which a name stands in an index; empty where it has none, as "1314" has. */
export function letterOf(name: string): string {
  const [first] = name
  if (!first) return ''
  if (/[a-z]/i.test(first)) return first.toLowerCase()
  if (!/\p{Script=Han}/u.test(first)) return letterOf(name.slice(first.length))
  // Of the whole name: 重庆 is not read like 重机.
  return names[first] ?? starts.find(({ start }) => order.compare(start, name) <= 0)?.letter ?? ''
}
