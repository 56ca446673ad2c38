/** Of a comment or reply, on whatever it stands. */
export const longestComment = 1000
