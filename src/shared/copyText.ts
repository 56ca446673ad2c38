import { writeClipboard } from '../platform/clipboard'
import { toast } from '../platform/dialogs'

/** Copies a text, and tells the user whether it worked. */
export async function copyText(text: string) {
  if (await writeClipboard(text)) toast('复制成功', { icon: 'success' })
  else toast('复制失败')
}
