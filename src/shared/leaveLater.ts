import { goBack, isInFront, usePage } from '../platform/pages'

/**
 * Leaves the page after its toast has been read, unless the user has left it already. Answers true, as a `submitGuard` wants to
 * hear then: nothing is sent twice meanwhile.
 */
export function useLeaveLater() {
  const page = usePage()
  return (wait: number, leave: () => unknown = () => goBack()) => {
    setTimeout(() => { if (isInFront(page)) leave() }, wait)
    return true
  }
}
