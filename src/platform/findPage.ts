import type { Component } from 'vue'
import type { PagePath, PageWindow } from '../pageTable'
import { toast } from './dialogs'
import { tabs } from './tabs'

export interface Found {
  window: PageWindow
  component: Component
}

let home: Component | undefined
/** The first screen travels with the entry; every other page is loaded when it is needed. */
export function setHome(component: Component) {
  home = component
}

/** Nothing for a path without a page; the user is told why where one could have been expected. */
export async function findPage(path: string): Promise<Found | undefined> {
  if (path === tabs[0].path && home) return { window: { navigationStyle: 'custom' }, component: home }
  try {
    const { pageTable, pageFiles } = await import('../pageTable')
    if (!Object.hasOwn(pageTable, path)) return undefined
    const load = pageFiles[`./${path}.vue`]
    if (load) return { window: pageTable[path as PagePath], component: (await load()).default }
    toast('暂未开放')
  } catch (error) { // the code of the page didn't arrive
    console.warn(`could not load ${path}`, error)
    toast('网络连接失败')
  }
  return undefined
}
