import { createPinia } from 'pinia'
import { createApp } from 'vue'
import { useClients } from './api/endpoint'
import App from './App.vue'
import Home from './pages/index/index.vue'
import { lockPortrait, setLauncherBadge } from './platform/app'
import { setHome } from './platform/findPage'
import { startPages } from './platform/pages'
import { preloadNextPages } from './platform/preload'
import { request } from './request/request'
import { talkRequest } from './request/talkRequest'

useClients({ main: request, talk: talkRequest })
setHome(Home)
createApp(App).use(createPinia()).mount('#app')
console.debug('App Launch')
lockPortrait()
setLauncherBadge(0)
document.addEventListener('visibilitychange', () => { if (document.hidden) console.debug('App Hide') })
void startPages().then(() => {
  // The launch screen goes when the first page has been drawn.
  requestAnimationFrame(() => document.getElementById('launch')?.remove())
})
preloadNextPages()
