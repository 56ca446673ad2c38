import type { Component } from 'vue'
import type { PagePath, PageWindow } from '../../pageTable'
import { codeIsMissing, showSlowLoading } from '../dialogs'
import { tabs } from './tabs'

export interface Found {
  window: PageWindow
  component: Component
}

/** Pages whose code is there: opening one of them waits for nothing. */
const loaded = new Map<string, Found>()

/** The first screen travels with the entry; every other page is loaded when it is needed. */
export function setHome(component: Component) {
  loaded.set(tabs[0].path, { window: { navigationStyle: 'custom' }, component })
}

let table: () => Promise<typeof import('../../pageTable')>

/** Handed in: the pages import this module, and in development a changed page would get a second page stack if it imported them. */
export function setPages(load: typeof table) {
  table = load
}

export async function loadPage(path: string) {
  const { pageTable, pageFiles } = await table()
  const load = pageFiles[`./${path}.vue`]
  if (load && !loaded.has(path)) loaded.set(path, { window: pageTable[path as PagePath], component: (await load()).default })
}

/** Nothing for a path without a page; the user is told when its code takes long, and when it doesn't arrive. */
export async function findPage(path: string): Promise<Found | undefined> {
  if (loaded.has(path)) return loaded.get(path)
  await loadPage(path).catch(codeIsMissing).finally(showSlowLoading())
  return loaded.get(path)
}
