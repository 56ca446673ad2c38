/*
 * Checks that an introduction with one bad block is turned down and leaves the stored one as it
 * was.
 */
import { beforeAll, expect, test } from 'vitest'
import { phone } from '../../../tests/support/phone'
import { selectMerchantArticle, updateMerchantArticle } from '../../../src/api/merchant'
import { people, seed } from '../../seed'

beforeAll(seed)

// 31 characters are one more than a heading may have, and a lone comma is a picture list without a
// picture.
test.each([
  ['nothing', null], ['blanks', { sectionType: 1, sectionContent: ' ' }], ['an unknown kind', { sectionType: 5, sectionContent: '一' }],
  ['an endless heading', { sectionType: 2, sectionContent: '一'.repeat(31) }], ['no picture', { sectionType: 3, sectionContent: ',' }],
  ['a picture from elsewhere', { sectionType: 3, sectionContent: 'https://else.where/a.webp' }],
])('an introduction whose second block is %s is refused as a whole', async (_, block) => {
  const owner = await phone(people.merchantA)
  const read = async () => (await owner(selectMerchantArticle, { merchantId: '501' })).result
  const before = await read()
  // The title and the first block are fine, so a save that wrote block by block would show up
  // below.
  const sent = { article: JSON.stringify({ merchantId: '501', articleContent: '新的标题' }), mapList: JSON.stringify([{ sectionType: 1, sectionContent: '一' }, block]) }
  // It has to be a worded refusal: a crash on the null block would also give 500, but with the
  // general error text.
  expect(await owner(updateMerchantArticle, sent)).toMatchObject({ code: 500, message: expect.not.stringMatching('服务器内部错误') as string })
  expect(await read()).toEqual(before)
})
