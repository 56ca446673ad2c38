import { App } from '@capacitor/app'

/**
 * What another app answers, or `missing` when the user is back without an answer: its "back" key sends none. Nor does a phone
 * whose user forbids it to open the other app: this one was then never hidden, but it rested.
 */
export async function answerOr<Answer, Missing>(answer: Promise<Answer>, missing: Missing): Promise<Answer | Missing> {
  let watch: ReturnType<typeof App.addListener> | undefined
  const isBack = new Promise<Missing>(resolve => {
    const giveUp = () => { if (!document.hidden) resolve(missing) }
    watch = App.addListener('appStateChange', ({ isActive }) => { if (isActive) setTimeout(giveUp, 3000) })
  })
  return Promise.race([answer, isBack]).finally(() => void watch?.then(({ remove }) => remove()))
}
