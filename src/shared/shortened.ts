/** So many characters of a text have room. An emoji is one, however long its code. */
export function shortened(text: string, most: number) {
  const characters = Array.from(new Intl.Segmenter().segment(text), ({ segment }) => segment)
  return characters.length > most ? `${characters.slice(0, most).join('')}...` : text
}
