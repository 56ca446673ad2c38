import { page } from './documents'

/** What the market's advertisements open. A line that begins with "#" is a heading, every other one a paragraph. */
const article = (title: string, picture: string, text: string) => page(title, `
<style>img { display: block; width: 100%; margin-bottom: 20px; border-radius: 12px }</style>
<img src="/pictures/${picture}.webp" alt="">
<h1>${title}</h1>
${text.trim().split(/\n\s*/).map(line => line.startsWith('# ') ? `<h2>${line.slice(2)}</h2>` : `<p>${line}</p>`).join('\n')}`)

export const articles = {
  first_ride: article('第一次租摩托车，从这里开始', 'banner-1', `
    驾照和头盔都准备好了，就差一台车？第一次在这里租车，只要五步。
    # 1. 先完成实名认证
    上传身份证和驾驶证，准驾车型要包含D或E。认证一次，以后租车都不用再传。
    # 2. 挑一台合适的车
    新手从300cc以下的街车或踏板车开始最轻松。看看其他骑友的评价，再看看离您多远。
    # 3. 选好时间，提交订单
    下单页会列出租金、保险和押金。租得越久，折扣越多。
    # 4. 取车时多看两眼
    和车主一起绕车一圈，拍下划痕、里程和油量。试一下前后刹车、灯光和喇叭。
    # 5. 还车，评价，下次再见
    按时还车，车主验收后押金原路退回。别忘了告诉后来的骑友，这台车骑起来怎么样。`),
  mountain_ride: article('周末，去山里骑一圈', 'scene-1', `
    城里的红灯太多，不如早起两小时，把周末留给山路。
    # 出发前
    检查胎压和刹车，加满油。山里的天气变得快，带一件防风防水的外套。
    # 在路上
    弯前减速，视线看向出弯的方向。不越过中线，不在盲弯超车。每骑一小时，停下来喝口水。
    # 回来时
    天黑前下山。累了就不赶路，明天的太阳还会升起来。`),
  long_ride: article('长途出发前，检查这八样', 'poster-2', `
    轮胎、刹车、机油、链条、灯光、后视镜、证件、头盔。每样一分钟，换来一路安心。
    # 行李怎么放
    重的放低、放中间，左右一样重。绑好以后用力晃一晃车，不动才算数。
    # 一天骑多远
    第一次长途，一天不超过300公里。把好风景留在下午，把住处定在天黑之前。`),
  riding_gear: article('头盔、手套和风镜怎么选', 'poster-3', `
    再短的路，也值得戴好装备。
    # 头盔
    选有3C认证的全盔。戴上后左右转头，头盔要跟着头走，脸颊有一点压力，额头不疼。
    # 手套
    掌心要有耐磨层，关节要有保护。握住车把时手指不紧绷。
    # 风镜
    白天用茶色，晚上只用透明的。
    没有装备也能出发：很多车主出租头盔、手套和骑行服，下单时一起选上就好。`),
}
