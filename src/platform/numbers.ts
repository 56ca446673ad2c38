/**
 * A number as people mean it: out of a contact it comes with blanks, dashes, "+86" and marks that nobody sees, a Chinese keyboard
 * writes it wide. ID numbers and other codes are typed in capitals.
 */

const fields = '[type=tel], [inputmode=numeric], [inputmode=decimal], [autocapitalize=characters]'

function meant(text: string, field: Element) {
  const plain = text.normalize('NFKC').replaceAll('。', '.').replace(/[\s\p{Cf}]/gu, '')
  if (field.matches('[autocapitalize=characters]')) return plain.toUpperCase() // not every keyboard does it
  if (!field.matches('[type=tel]')) return plain // a parcel's number may begin like one
  return plain.replace(/^\(?(\+|00)86\)?\p{Pd}?(?=1[3-9])|^86\p{Pd}?(?=1[3-9]\d(\p{Pd}?\d{4}){2}$)/u, '')
    .replace(/^(1[3-9]\d)\p{Pd}?(\d{4})\p{Pd}?/u, '$1$2')
}

// Before the field cuts what is too long for it, and in a way that can be undone.
addEventListener('beforeinput', event => {
  const { data, cancelable } = event
  const field = event.target as HTMLInputElement
  if (!data || !cancelable || !field.matches(fields)) return
  const before = field.value.slice(0, field.selectionStart!)
  const typed = meant(before + data, field)
  if (typed === before + data) return
  event.preventDefault()
  const start = typed.startsWith(before) ? before.length : 0
  const end = field.selectionEnd
  field.focus() // the command works there, and what is dropped may come first
  field.setSelectionRange(start, end)
  document.execCommand('insertText', false, typed.slice(start))
}, { capture: true })

// What no browser lets others change before: a word composed on a Chinese keyboard, and what is filled in for the user.
addEventListener('input', event => {
  const field = event.target as HTMLInputElement
  if (event.isComposing || !field.matches(fields)) return
  const text = meant(field.value, field)
  if (text === field.value) return
  const caret = meant(field.value.slice(0, field.selectionStart!), field).length
  field.value = text
  field.setSelectionRange(caret, caret)
}, { capture: true })
