import { lockPortrait, setLauncherBadge } from './platform/app'
import { preloadNextPages } from './platform/stack/preload'

/** What can wait until the first page has been drawn, in a chunk of its own. */
lockPortrait()
setLauncherBadge(0)
preloadNextPages()
