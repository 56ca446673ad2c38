import { and, desc, eq } from 'drizzle-orm'
import { selectVehicleStory } from '../../src/api/vehicle'
import { answer } from '../answer'
import { db } from '../database'
import { vehicleStories, vehicleStoryPhotos } from '../tables'

answer(selectVehicleStory, ({ vehicleid = '' }) => {
  const versions = db.select().from(vehicleStories)
    .where(and(eq(vehicleStories.vehicleid, vehicleid), eq(vehicleStories.audit, 2))).orderBy(desc(vehicleStories.createTime)).all()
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
      .where(eq(vehicleStoryPhotos.vehicleid, vehicleid)).orderBy(desc(vehicleStoryPhotos.createTime)).all(),
    vehicleStoryUserList: versions.map(({ username, createTime }) => ({ username: username ?? '', createTime })),
  }
})
