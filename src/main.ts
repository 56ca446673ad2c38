import { createPinia } from 'pinia'
import { createApp } from 'vue'
import { useClients } from './api/endpoint'
import App from './App.vue'
import Home from './pages/index/index.vue'
import { askAhead } from './pages/index/feed'
import { presentAddress } from './platform/stack/browserHistory'
import { setHome, setPages } from './platform/stack/findPage'
import { startPages } from './platform/pages'
import { afterPaint } from './platform/stack/pageStack'
import { tabs } from './platform/stack/tabs'
import { request, talkRequest } from './request/request'
import { keepHandOffs } from './store'

const wait = (milliseconds: number) => new Promise(resolve => setTimeout(resolve, milliseconds))

async function start() {
  console.debug('App Launch') // at the top level it would make the browser parse the whole entry twice
  useClients({ main: request, talk: talkRequest })
  const isHome = ['', tabs[0].path].includes(presentAddress().path)
  const answers = isHome ? askAhead() : undefined
  await wait(0) // only then all of it is sent
  createApp(App).use(createPinia()).mount('#app')
  keepHandOffs()
  // Where the answers are quick, the first page is drawn but once.
  await Promise.race([answers, wait(50)])
  setHome(Home)
  setPages(() => import('./pageTable'))
  await startPages()
  // The launch screen goes when the first page has been drawn.
  requestAnimationFrame(() => document.getElementById('launch')?.remove())
  // A phone that is put away at once draws nothing, and would take back an update that says nothing.
  await Promise.race([new Promise<void>(afterPaint), wait(3000)])
  while (!await import('./afterStart').catch((error: unknown) => console.warn('the app does without for now', error))) await wait(10_000)
}

document.addEventListener('visibilitychange', () => { if (document.hidden) console.debug('App Hide') })
void start()
