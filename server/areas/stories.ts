/*
 * Keeps the stories written about a vehicle, one row for each version, and the photos added to it.
 * Writing and editing both end in tell, which inserts a version. Reading first lets review approve
 * the versions that are waiting, then shows the newest approved one in full and names the writers
 * of all approved ones. Photos have their own table and are listed without an approval step.
 */
import { and, desc, eq, lte } from 'drizzle-orm'
import { insertVehicleStory, insertVehicleStoryPhoto, selectVehicleStory, updateVehicleStory } from '../../src/api/vehicle'
import { missing } from '../../src/pageA/writeStory/rules'
import { isFilled, nameOf, pictureOf } from '../../src/shared/person'
import { answer, type Received } from '../answer'
import { db } from '../database'
import { checkPublished } from '../published'
import { refuse } from '../refusal'
import type { Asker } from '../session'
import { vehicleStories, vehicleStoryPhotos } from '../tables'
import { stamp } from '../time'
import { storedPictures } from '../uploads'
import { vehicleBy } from '../vehicles'

/**
 * The operator's staff approve a new version after a moment, unless they have rejected it: a rider who has written one
 * finds it when the editor has closed.
 */
function review() {
  // There is no timer: reading any story approves the waiting versions of all vehicles. One
  // written at 12:00:05 passes when somebody reads at 12:00:06. Versions whose audit is neither 1
  // nor 2 stay hidden.
  const seen = stamp(new Date(Date.now() - 1000))
  db.update(vehicleStories).set({ audit: 2 }).where(and(eq(vehicleStories.audit, 1), lte(vehicleStories.createTime, seen))).run()
}

answer(selectVehicleStory, ({ vehicleid = '' }) => {
  review()
  // The id settles the order of versions from the same second. Without an approved version the
  // story is null and the list of writers empty.
  const versions = db.select().from(vehicleStories)
    .where(and(eq(vehicleStories.vehicleid, vehicleid), eq(vehicleStories.audit, 2)))
    .orderBy(desc(vehicleStories.createTime), desc(vehicleStories.id)).all()
  const [newest] = versions
  return {
    vehicleStory: newest ? {
      storyid: newest.id,
      storydetails: newest.storydetails,
      picture: newest.picture,
      username: newest.username ?? '',
      headportrait: newest.headportrait ?? '',
      createTime: newest.createTime,
    } : null,
    vehicleStoryPhotoList: db.select({ photo: vehicleStoryPhotos.photo }).from(vehicleStoryPhotos)
      .where(eq(vehicleStoryPhotos.vehicleid, vehicleid)).orderBy(desc(vehicleStoryPhotos.createTime), vehicleStoryPhotos.id).all(),
    vehicleStoryUserList: versions.map(({ username, createTime }) => ({ username: username ?? '', createTime })),
  }
})

/** Everybody may go on with a story: an edit is one more version, and the earlier ones stay. */
function tell({ vehicleid, storydetails = '', picture: joined, userid }: Received<Parameters<typeof insertVehicleStory>[0]>, asker: Asker) {
  const user = asker.sender(userid)
  const picture = storedPictures(joined).join()
  const lacking = missing({ pictures: picture, text: storydetails })
  if (lacking) refuse(lacking)
  checkPublished(user, storydetails)
  // Name and picture are copied into the version, so it goes on showing the writer as they were
  // when writing it.
  db.insert(vehicleStories).values({
    vehicleid: vehicleBy(vehicleid).id, storydetails, picture, userid: user.id,
    username: nameOf(user, isFilled), headportrait: pictureOf(user, isFilled),
  }).run()
}
answer(insertVehicleStory, tell)
answer(updateVehicleStory, tell)

answer(insertVehicleStoryPhoto, ({ vehicleid, photoArr }, asker) => {
  const user = asker.sender()
  const { id } = vehicleBy(vehicleid)
  const photos = storedPictures(photoArr)
  // An empty list has to stop here, because drizzle's values throws when it is given no rows.
  if (!photos.length) refuse('请上传照片')
  checkPublished(user)
  // A single insert stores the whole batch, so either all its photos appear or none.
  db.insert(vehicleStoryPhotos).values(photos.map(photo => ({ vehicleid: id, photo, userid: user.id }))).run()
})
