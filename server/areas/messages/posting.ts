import { selectSensitiveWords } from '../../../src/api/publish'
import { selectUserBannedState } from '../../../src/api/user'
import { answer } from '../../answer'
import { textsIn } from '../../circles/sentPosts'
import { bannedUntil, checkWords } from '../../published'

answer(selectSensitiveWords, ({ text, videoName }, asker) => {
  asker.sender()
  // Of an article this is all blocks; 30,000 are too long, whatever comes after them.
  checkWords(textsIn(text?.split(',', 30_000)).join(), videoName)
})

answer(selectUserBannedState, ({ userId }, asker) => {
  const user = asker.sender(userId)
  return { bannedState: bannedUntil(user) ? 2 : 1, bannedDuration: user.bannedDuration }
})
