/** What a feedback may hold. */
export const most = { characters: 100, pictures: 9 }
