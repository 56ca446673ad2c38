/** For texts that travel in a list: its items are joined by ",", and one of a text's own would tear it apart. */
export const withoutCommas = (text: string) => text.replaceAll(',', '，')
