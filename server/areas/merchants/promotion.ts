/*
 * Lets a merchant's owner read and replace the services and the introduction that riders see. Any
 * store of the merchant may be named, but everything is kept under the head store's id. Both kinds
 * of saving work alike: parse the sent JSON, check all of it, pass the texts to `checkPublished`,
 * then delete the old rows and insert the new ones inside one `together`. Adding and updating
 * share one function, because a save replaces whatever is there.
 */
import { eq } from 'drizzle-orm'
import { addMerchantArticle, addService, selectByMerchantIdService, selectMerchantArticle, updateMerchantArticle, updateService } from '../../../src/api/merchant'
import { jsonList, jsonRecord } from '../../../src/shared/jsonList'
import { fixedServices } from '../../../src/shared/merchants/fixedServices'
import { answer, type Sent } from '../../answer'
import { db, together } from '../../database'
import { onlyStored, storedPictures, storedVideos } from '../../files/uploads'
import { introductionOf } from '../../merchants/promotion'
import { checkOwnsStore } from '../../merchants/rights'
import { checkPublished } from '../../published'
import { refuse } from '../../refusal'
import { byId, wire } from '../../rows'
import type { Asker } from '../../session'
import { merchants, merchantSections, merchantServices } from '../../tables'

/** How a merchant's owner writes what riders see of it. Branches have nothing of their own. */

const textOf = (value: unknown) => typeof value === 'string' ? value.trim() : ''

answer(selectByMerchantIdService, ({ merchantId }, asker) =>
  db.select().from(merchantServices).where(eq(merchantServices.merchantId, checkOwnsStore(asker, merchantId).headId)).orderBy(merchantServices.id).all()
    .map(service => ({ ...wire(merchantServices, service), service_introduce: service.serviceIntroduce ?? '' })))

/**
 * What a phone sends, before any check. The texts may be missing or of another type, which is why
 * they go through `textOf`.
 */
interface SentService {
  serviceName: string
  servicecIntroduce: string
  serviceType: number
  /**
   * Only 2 is kept as it is; anything else, even nothing, is stored as 1.
   */
  delFlag?: number
}

/** The platform's four stand as the platform words them. */
function saveServices({ merchantId, mapList }: Sent<typeof addService>, asker: Asker) {
  const id = checkOwnsStore(asker, merchantId).headId
  // Entries of another type are dropped, so changed wording for the platform's services has no
  // effect. `service?.` lets a null in the list fall out instead of failing.
  const own = jsonList<SentService>(mapList)?.filter(service => service?.serviceType === 2).map(({ serviceName, servicecIntroduce, delFlag }) =>
    ({ serviceName: textOf(serviceName), serviceIntroduce: textOf(servicecIntroduce), serviceType: 2, delFlag: delFlag === 2 ? 2 : 1 }))
  // Text that isn't a list leaves `own` undefined and is refused. An empty list passes, and then
  // just the fixed services are stored.
  if (!own?.every(({ serviceName, serviceIntroduce }) => serviceName && serviceIntroduce)) refuse('请先将内容填写完整')
  checkPublished(asker.sender(), ...own.flatMap(({ serviceName, serviceIntroduce }) => [serviceName, serviceIntroduce]))
  together(() => {
    db.delete(merchantServices).where(eq(merchantServices.merchantId, id)).run()
    db.insert(merchantServices).values([...fixedServices, ...own].map(service => ({ merchantId: id, ...service }))).run()
  })
}
answer(addService, saveServices)
answer(updateService, saveServices)

answer(selectMerchantArticle, ({ merchantId }, asker) => {
  const id = checkOwnsStore(asker, merchantId).headId
  const { introductionTitle: title } = byId(merchants, id)!
  // Saving stores a text, even if an empty one, so null means that no introduction has been
  // written yet.
  return title === null ? null : { id, article_content: title, section: introductionOf(id) }
})

/**
 * Holds for the title and for headings. Lengths are taken by spreading the text, so an emoji made
 * of two code units counts as one character.
 */
const longestTitle = 30

/** Text, heading, picture or video, by its code. */
function sectionIn(section: { sectionType: number; sectionContent: string } | null) {
  const { sectionType, sectionContent } = section ?? refuse('商家介绍有误，请修改后再发布')
  // Codes above 2 stand for files: only what `onlyStored` lets through counts, and of that the
  // first. If nothing remains, `content` is undefined and refused on the next line.
  const content = sectionType > 2 ? onlyStored(textOf(sectionContent), sectionType === 4 ? storedVideos : storedPictures)[0] : textOf(sectionContent)
  // The comparison is strict, so a code sent as the text '1' is refused like the unknown 5.
  if (!content || ![1, 2, 3, 4].includes(sectionType)) refuse('商家介绍有误，请修改后再发布')
  if (sectionType === 2 && [...content].length > longestTitle) refuse(`段落标题不能超过${longestTitle}字`)
  return { sectionType, sectionContent: content }
}

function saveIntroduction({ article, mapList }: Sent<typeof addMerchantArticle>, asker: Asker) {
  const sent = jsonRecord<{ merchantId: string; articleContent: string }>(article)
  const id = checkOwnsStore(asker, sent?.merchantId).headId
  const title = textOf(sent?.articleContent)
  if ([...title].length > longestTitle) refuse(`标题不能超过${longestTitle}字`)
  // All blocks are checked before anything is written, so one bad block refuses the whole
  // introduction and the old one stays.
  const sections = (jsonList<Parameters<typeof sectionIn>[0]>(mapList) ?? refuse('商家介绍有误，请修改后再发布')).map(sectionIn)
  checkPublished(asker.sender(), title, ...sections.map(({ sectionContent }) => sectionContent))
  together(() => {
    db.update(merchants).set({ introductionTitle: title }).where(eq(merchants.id, id)).run()
    db.delete(merchantSections).where(eq(merchantSections.merchantId, id)).run()
    // Positions start at 1 and follow the order sent; the old rows are gone by then, so none is
    // left over from a longer introduction.
    sections.forEach((section, n) => db.insert(merchantSections).values({ merchantId: id, position: n + 1, ...section }).run())
  })
}
answer(addMerchantArticle, saveIntroduction)
answer(updateMerchantArticle, saveIntroduction)
