import { eq } from 'drizzle-orm'
import { addUserOpinionOne } from '../../../src/api/user'
import { most } from '../../../src/pageE/question/rules'
import { answer } from '../../answer'
import { db } from '../../database'
import { limit } from '../../limit'
import { onClosing } from '../../people/closing'
import { refuse } from '../../refusal'
import { feedback } from '../../tables'
import { storedPictures } from '../../files/uploads'

const countFeedback = limit(10, '反馈过于频繁，请稍后再试')

answer(addUserOpinionOne, ({ userId, lbContent = '', lbImgs }, asker) => {
  const user = asker.sender(userId)
  const pictures = storedPictures(lbImgs).slice(0, most.pictures)
  if (!lbContent.trim() && !pictures.length) refuse('请填写反馈内容')
  if (lbContent.length > most.characters) refuse(`反馈内容不能超过${most.characters}字`)
  countFeedback(user.id)
  db.insert(feedback).values({ userId: user.id, lbContent, lbImgs: pictures.join() }).run()
})

onClosing({ removes: ({ id }) => db.delete(feedback).where(eq(feedback.userId, id)).run() })
