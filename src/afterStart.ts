import { preloadNextPages } from './platform/stack/preload'

/** What can wait until the first page has been drawn. Its chunk brings no other one: the first pictures would wait for that. */
preloadNextPages(async () => {
  const { lockPortrait, setLauncherBadge } = await import('./platform/app')
  lockPortrait()
  setLauncherBadge(0)
})
