/** Work that no request causes: what times out, and what the operator's staff would do. */
const chores: (() => void)[] = []

/** Has this done every few seconds. It looks for what is due by itself and does nothing twice. */
export const regularly = (chore: () => void) => void chores.push(chore)

export function doChores() {
  for (const chore of chores) {
    try {
      chore()
    } catch (error) {
      console.error(error instanceof Error && error.cause || error)
    }
  }
}
