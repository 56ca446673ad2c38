import { toast } from '../platform/dialogs'

/** A toast with the tick of a success, unless "none" is asked for. */
export function UshowToast(title: string, icon: 'success' | 'none' = 'success', position: 'top' | 'center' | 'bottom' = 'center') {
  toast(title, { icon, position })
}
