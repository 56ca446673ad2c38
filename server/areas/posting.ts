/*
 * Checks a text for forbidden words before it is posted and tells a signed-in user whether a ban
 * is still running.
 */
import { selectSensitiveWords } from '../../src/api/publish'
import { selectUserBannedState } from '../../src/api/user'
import { answer } from '../answer'
import { refuse } from '../refusal'
import { stamp } from '../time'

const forbidden = /赌博|博彩|色情|裸聊|毒品|枪支|代开发票|办证刻章|高利贷|刷单/

answer(selectSensitiveWords, ({ text = '', videoName = '' }, asker) => {
  asker.sender()
  // The space keeps a word from arising where the two texts meet.
  const found = forbidden.exec(`${text} ${videoName}`)
  if (found) refuse(`内容包含敏感词“${found[0]}”，请修改后再发布`)
})

answer(selectUserBannedState, ({ userId }, asker) => {
  const { bannedDuration } = asker.sender(userId)
  return { bannedState: bannedDuration && bannedDuration > stamp() ? 2 : 1, bannedDuration }
})
