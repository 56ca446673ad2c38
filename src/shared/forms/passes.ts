import { toast } from '../../platform/dialogs'
import { firstRefused } from './formChecks'

/** Goes through what a form must have, and tells the user the first thing that is missing. */
export function passes(checks: [holds: unknown, otherwise: string][], duration = 2000) {
  const missing = firstRefused(checks)
  if (missing) toast(missing, { duration })
  return !missing
}
