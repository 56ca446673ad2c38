/** A number as people mean it: out of a contact it has blanks, "+86" and marks that nobody sees, a Chinese keyboard writes it wide. */

const fields = '[type=tel], [inputmode=numeric], [inputmode=decimal]'
const meant = (text: string) => text.normalize('NFKC').replaceAll('。', '.').replace(/[\s\p{Cf}]/gu, '').replace(/^\+86-?(?=1[3-9]\d{9}$)/, '')

// Before the field cuts what is too long for it.
addEventListener('beforeinput', event => {
  const { target, data, cancelable } = event
  if (!data || !cancelable || !(target as Element).matches(fields) || meant(data) === data) return
  event.preventDefault()
  document.execCommand('insertText', false, meant(data))
}, { capture: true })

// What a browser fills in, or a Chinese word that has become a number.
addEventListener('input', event => {
  const field = event.target as HTMLInputElement
  if (event.isComposing || !field.matches(fields)) return
  const text = meant(field.value)
  if (text !== field.value) field.value = text
}, { capture: true })
