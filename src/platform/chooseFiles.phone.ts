import { chooseFiles as choose } from './chooseFiles.ts'
import { actionSheet } from './dialogs'
import { platform } from './system'

/** Android's own choice of files offers no camera. */
export const chooseFiles: typeof choose = async wanted => {
  if (platform === 'ios') return choose(wanted)
  const way = await actionSheet(['拍摄', '从相册选择'])
  return way === undefined ? [] : choose(way === 0 ? { ...wanted, capture: 'environment' } : wanted)
}
