import { and, desc, eq, lte } from 'drizzle-orm'
import { insertVehicleStory, insertVehicleStoryPhoto, selectVehicleStory, updateVehicleStory } from '../../../src/api/vehicle'
import { missing, mostPictures } from '../../../src/pageA/writeStory/rules'
import { picturesIn } from '../../../src/shared/display'
import { answer, type Sent } from '../../answer'
import { db } from '../../database'
import { facesOf } from '../../people/faces'
import { checkPublished } from '../../published'
import { refuse } from '../../refusal'
import type { Asker } from '../../session'
import { vehicleStories, vehicleStoryPhotos } from '../../tables'
import { fromNow, second } from '../../time'
import { storedPictures } from '../../files/uploads'
import { visibleVehicle } from '../../vehicles'

/**
 * The operator's staff approve a new version after a moment, unless they have rejected it: a rider who has written one
 * finds it when the editor has closed.
 */
function review(vehicleid: string) {
  db.update(vehicleStories).set({ audit: 2 })
    .where(and(eq(vehicleStories.vehicleid, vehicleid), eq(vehicleStories.audit, 1), lte(vehicleStories.createTime, fromNow(-second)))).run()
}

const approved = (vehicleid: string) => and(eq(vehicleStories.vehicleid, vehicleid), eq(vehicleStories.audit, 2))
const newestFirst = [desc(vehicleStories.createTime), desc(vehicleStories.id)]
const storyOf = (vehicleid: string) => db.select().from(vehicleStories).where(approved(vehicleid)).orderBy(...newestFirst).get()

function accept(pictures: string[], most = mostPictures) {
  if (pictures.length > most) refuse(`最多只能上传${most}张图片`)
}

answer(selectVehicleStory, ({ vehicleid: id }, asker) => {
  const { id: vehicleid } = visibleVehicle(id, asker.user?.id)
  review(vehicleid)
  const newest = storyOf(vehicleid)
  // There may be thousands, and nobody reads the old ones again.
  const versions = db.select({ userid: vehicleStories.userid, createTime: vehicleStories.createTime }).from(vehicleStories)
    .where(approved(vehicleid)).orderBy(...newestFirst).all()
  const faceOf = facesOf(versions.map(({ userid }) => userid))
  const thanked = new Set<string>()
  return {
    vehicleStory: newest ? {
      storyid: newest.id,
      storydetails: newest.storydetails,
      picture: newest.picture,
      ...faceOf(newest.userid),
      createTime: newest.createTime,
    } : null,
    vehicleStoryPhotoList: db.select({ photo: vehicleStoryPhotos.photo }).from(vehicleStoryPhotos)
      .where(eq(vehicleStoryPhotos.vehicleid, vehicleid)).orderBy(desc(vehicleStoryPhotos.createTime), vehicleStoryPhotos.id).all(),
    vehicleStoryUserList: versions.filter(({ userid }) => !thanked.has(userid) && thanked.add(userid))
      .map(({ userid, createTime }) => ({ username: faceOf(userid).username, createTime })),
  }
})

/** Everybody may go on with a story: an edit is one more version, and the earlier ones stay. */
function tell({ vehicleid, storydetails = '', picture: joined, userid }: Sent<typeof insertVehicleStory>, asker: Asker) {
  const user = asker.sender(userid)
  const { id } = visibleVehicle(vehicleid, user.id)
  const pictures = storedPictures(joined)
  const lacking = missing({ pictures: pictures.join(), text: storydetails })
  if (lacking) refuse(lacking)
  // An older story may have more, and whoever mends a word in it sends them all.
  accept(pictures, Math.max(mostPictures, picturesIn(storyOf(id)?.picture).length))
  checkPublished(user, storydetails)
  db.insert(vehicleStories).values({ vehicleid: id, storydetails, picture: pictures.join(), userid: user.id }).run()
}
answer(insertVehicleStory, tell)
answer(updateVehicleStory, tell)

answer(insertVehicleStoryPhoto, ({ vehicleid, photoArr }, asker) => {
  const user = asker.sender()
  const { id } = visibleVehicle(vehicleid, user.id)
  const photos = storedPictures(photoArr)
  if (!photos.length) refuse('请上传照片')
  accept(photos)
  checkPublished(user)
  db.insert(vehicleStoryPhotos).values(photos.map(photo => ({ vehicleid: id, photo, userid: user.id }))).run()
})
