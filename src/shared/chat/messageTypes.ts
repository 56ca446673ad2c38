/** The message centre's type codes, by what the message tab counts. Other codes have no list: a message with one would stay unread for ever. */
export const messageTypes = {
  order: [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 24, 25],
  notice: [16, 17],
  ride: [18, 19, 20],
  comment: [26, 27, 28, 29],
  follow: [30],
} as const

export type MessageKind = keyof typeof messageTypes
export type MessageType = typeof messageTypes[MessageKind][number]

export const interactions = [...messageTypes.comment, ...messageTypes.follow]

export const kindOf = (type: number) =>
  (Object.keys(messageTypes) as MessageKind[]).find(kind => messageTypes[kind].some(own => own === type))
