export const longestMessage = 500

/** Why nobody would want to read this under a motorcycle, if so. */
export function refusedMessage(text: string) {
  if (!text.trim()) return '请输入您想说的'
  return text.length > longestMessage ? `留言不能超过${longestMessage}字` : undefined
}
