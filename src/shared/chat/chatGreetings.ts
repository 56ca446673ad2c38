/** What a contact button writes into the private room in the other one's name. The chat service stores nothing else so. */
export const contactGreeting = (mobile: string) => `我若不能及时回复，请您联系我：${mobile}`
export const bargainGreeting = '还请大侠刀下留情\u{1F923}'
