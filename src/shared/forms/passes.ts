import { toast } from '../../platform/dialogs'

/** Goes through what a form must have, and tells the user the first thing that is missing. */
export function passes(checks: [holds: unknown, otherwise: string][], duration = 2000) {
  const missing = checks.find(([holds]) => !holds)
  if (missing) toast(missing[1], { duration })
  return !missing
}
