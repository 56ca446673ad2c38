/**
 * The emoji of the chat's picker, each under its token: "[", the Base64 text of its two surrogates, each of them written as
 * three bytes, and "]". Messages carry the emoji themselves.
 */

/** A file for each emoji, named by its code point. */
const pictures = import.meta.glob<string>('../assets/emoji/*.svg', { eager: true, import: 'default' })

const table: [name: string, base64: string][] = [
  ['笑脸', '[7aC97biA]'],
  ['斜着笑', '[7aC+7bSj]'],
  ['张开嘴的笑脸', '[7aC97biD]'],
  ['含笑脸的笑脸', '[7aC97biB]'],
  ['脸上含着喜悦', '[7aC97biC]'],
  ['张开嘴和笑脸的笑脸', '[7aC97biE]'],
  ['咧着嘴笑脸', '[7aC97biG]'],
  ['笑嘻嘻的汗水', '[7aC97biG]'],
  ['咧着嘴笑脸----9', '[7aC97biG]'],
  ['微笑的脸', '[7aC97biK]'],
  ['晕晕的笑脸', '[7aC97biH]'],
  ['微笑', '[7aC97bmC]'],
  ['倒立的微笑', '[7aC97bmD]'],
  ['挑逗', '[7aC97biJ]'],
  ['欣慰的笑脸', '[7aC97biM]'],
  ['花心的笑脸', '[7aC97biN]'],
  ['亲吻爱心的笑脸', '[7aC97biY]'],
  ['亲吻的笑脸', '[7aC97biX]'],
  ['微笑亲吻的笑脸', '[7aC97biZ]'],
  ['眯着眼亲吻的笑脸', '[7aC97bia]'],
  ['舔嘴的笑脸', '[7aC97biL]'],
  ['顽皮的吐舌头', '[7aC97bic]'],
  ['皱着眼吐舌头', '[7aC97bid]'],
  ['眯着眼吐舌头', '[7aC97bib]'],
  ['吐钱的笑脸', '[7aC+7bSR]'],
  ['招手的笑脸', '[7aC+7bSX]'],
  ['戴眼镜的笑脸', '[7aC+7bST]'],
  ['戴墨镜的笑脸', '[7aC97biO]'],
  ['挑逗的笑脸', '[7aC97biP]'],
  ['瞪眼', '[7aC97biS]'],
  ['沮丧的脸', '[7aC97bie]'],
]

/** One to three bytes, as UTF-8 writes them, are one unit: a surrogate, too. */
const unitOf = (bytes: string) => String.fromCharCode([...bytes].reduce(
  (unit, byte, nth) => nth ? unit << 6 | byte.charCodeAt(0) & 0x3f : byte.charCodeAt(0) & 0xff >> bytes.length + 1, 0))

/** Puts the emoji in the place of their tokens. */
export const decodeFn = (text: string) => text.replace(/\[([A-Za-z\d+/]{8})\]?/g, (_, code: string) =>
  atob(code).replace(/[\xc0-\xdf][\x80-\xbf]|[\xe0-\xef][\x80-\xbf]{2}/g, unitOf))

const bytesOf = (unit: number) => String.fromCharCode(0xe0 | unit >> 12, 0x80 | unit >> 6 & 0x3f, 0x80 | unit & 0x3f)

/** Puts the tokens in the place of their emoji. */
export const encodeFn = (text: string) => text.replace(/[\ud800-\udbff][\udc00-\udfff]/g, pair =>
  `[${btoa(bytesOf(pair.charCodeAt(0)) + bytesOf(pair.charCodeAt(1)))}]`)

export const emojiList = table.map(([name, base64]) => ({
  name,
  base64,
  emojiImg: pictures[`../assets/emoji/${decodeFn(base64).codePointAt(0)!.toString(16)}.svg`]!,
}))
