import { watch } from 'vue'
import { choose } from '../../platform/dialogs'
import { onBackPress } from '../../platform/pages'
import { forget, ownStored, store, stored } from '../../platform/storage'
import { useLeaveLater } from '../leaveLater'

type Draft = Record<string, unknown>
type Key = 'setUploadCar' | 'setUploadCars' | 'setUploadCarInfo' | 'setUploadRide'

/** What this user has left unfinished. */
export const draftOf = (key: Key): Draft | undefined => ownStored(key)

/**
 * Keeps what a new form holds. It is written with every change, so that a reload or an empty battery loses nothing, and
 * "back" asks what is to become of it. `end` forgets it, when it has been sent: nothing writes it again.
 */
export function keptDraft(key: Key, { what, content, givenUp }: { what: string; content: () => Draft; givenUp?: () => void }) {
  const write = (draft: Draft) => store(key, { ...draft, userId: stored('userId') })
  const stop = watch(content, write)

  function end() {
    stop()
    forget(key)
  }

  const leaveLater = useLeaveLater()
  async function leave() {
    const isKept = await choose({ text: `本次${what}还未完成,是否保存当前内容`, confirmText: '保存内容', cancelText: '狠心退出' })
    if (isKept === undefined) return
    if (isKept) {
      write(content())
    } else {
      end()
      givenUp?.()
    }
    leaveLater(0)
  }
  onBackPress(() => {
    void leave()
    return true
  })
  return { end }
}

/** Drafts have names of their own for the fields of a form. */
export function draftNames<Fields>(names: Record<keyof Fields, string>) {
  const fields = Object.keys(names) as (keyof Fields)[]
  return {
    toDraft: (form: Fields): Draft => Object.fromEntries(fields.map(field => [names[field], form[field]])),
    fromDraft: (draft: Draft) => Object.fromEntries(
      fields.map(field => [field, draft[names[field]]]).filter(([, value]) => value != null && value !== '请选择')) as Partial<Fields>,
  }
}
