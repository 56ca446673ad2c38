import { expect, test } from 'vitest'
import { pageFiles, pageTable } from './pageTable'

test('every page has its file, and every file where pages stand is a page; what it is made of stands in parts/', () => {
  const files = Object.keys(pageFiles).map(file => file.slice(2, -4))
  expect(['pages/index/index', ...files].sort()).toEqual(Object.keys(pageTable).sort())
})
