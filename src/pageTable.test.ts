import { expect, test } from 'vitest'
import { pageFiles, pageTable } from './pageTable'

test('a file where pages stand is a page of the table; what it is made of stands in parts/', () => {
  const strays = Object.keys(pageFiles).filter(file => !Object.hasOwn(pageTable, file.slice(2, -4)))
  expect(strays).toEqual([])
  expect(Object.keys(pageTable)).toHaveLength(261)
})
