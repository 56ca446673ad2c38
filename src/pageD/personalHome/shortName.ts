/** Six characters of a name have room. An emoji is one, however long its code. */
export function shortName(name: string) {
  const characters = Array.from(new Intl.Segmenter().segment(name), ({ segment }) => segment)
  return characters.length > 6 ? `${characters.slice(0, 6).join('')}...` : name
}
