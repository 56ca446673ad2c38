/** What another app answers, or `missing` when the user is back without an answer: its "back" key sends none. */
export async function answerOr<Answer, Missing>(answer: Promise<Answer>, missing: Missing): Promise<Answer | Missing> {
  let returned = () => {}
  const isBack = new Promise<Missing>(resolve => {
    returned = () => { if (!document.hidden) setTimeout(resolve, 3000, missing) }
  })
  document.addEventListener('visibilitychange', returned)
  return Promise.race([answer, isBack]).finally(() => document.removeEventListener('visibilitychange', returned))
}
