/*
 * Fills the announcements with eight articles in HTML, each a title and a body. Their place in the
 * list decides id and date, so nothing else has to say which is newer.
 */
import { announcements } from '../tables'
import { day, insert, picture } from './tools'

/**
 * The size is 1200 by 900 unless a picture brings its own; with both attributes a browser can keep
 * the room free before the picture has loaded.
 */
const shown = (name: string, width = 1200, height = 900) => `<p><img src="${picture(name)}" alt="" width="${width}" height="${height}"></p>`

/** The newest first, as the operator's editor writes them. */
const news: [title: string, content: string][] = [
  ['节假日用车多，请提前三天预订', `${shown('scene-1')}
<p>每到长假，热门车型往往提前几天就订满了。想和朋友一起出发，<strong>最好提前三天下单</strong>，给车主留出保养和备车的时间。</p>
<h3>出发前看一眼</h3>
<ul><li>取车时间和地点，以订单页为准</li><li>身份证、驾驶证都带上，准驾车型要对得上</li><li>行程有变，尽早在订单里申请更改时间</li></ul>
<p>还没想好去哪儿？社区里有骑友分享的路线，照着走就很好。</p>`],
  ['雨季来了，骑慢一点', `${shown('scene-5')}
<p>雨刚开始下的十分钟，路面最滑：灰尘和油污浮在水上，轮胎抓不住地。</p>
<ol><li>车速降三成，跟车距离加一倍</li><li>避开井盖、白线和积水，实在躲不开就扶正车身直着过去</li><li>刹车分几次轻捏，前后一起用</li></ol>
<p>雨太大就停下来等一等。<strong>还车晚了，先在聊天里告诉车主</strong>，多数人都会理解。</p>`],
  ['长租折扣上线：租得越久，每天越便宜', `${shown('long-rent', 1400, 600)}
<p>很多车主已经为自己的车设置了长租折扣。下单时选好取车和还车时间，订单页会自动按折扣计算，不需要领券。</p>
<p>您也有车出租？在“我的车库”里打开车辆，就能设置四档折扣。</p>`],
  ['头盔不是配饰：租装备只要几块钱', `${shown('poster-3', 900, 1200)}
<p>骑行必须佩戴头盔。没有自己的装备也没关系，不少车主出租头盔、手套和骑行服，<strong>下单时勾选“骑行装备”即可</strong>。</p>
<p>戴头盔前请检查内衬和卡扣，磕碰过的头盔不要再用。</p>`],
  ['关于押金退还的说明', `<p>大家问得最多的，是押金什么时候能退。这里一次说清楚：</p>
<table><tbody><tr><th>押金</th><th>什么时候退</th></tr><tr><td>车辆押金</td><td>车主确认还车后，原路退回</td></tr><tr><td>违章押金</td><td>还车后由您申请，车主同意后原路退回</td></tr></tbody></table>
<p>车主长时间没有处理，请在“我的”里联系平台客服。</p>`],
  ['谨防脱离平台的私下交易', `<p>近期有骑友反映，对方在聊天中要求<span style="color: #e64340">加微信转账付租金</span>。请不要这样做：</p>
<ul><li>私下付款没有订单，也就没有保险和押金保障</li><li>平台工作人员不会向您索要验证码或密码</li></ul>
<p>遇到这样的要求，请在聊天页面点“举报”，我们会尽快核实。</p>`],
  ['周末骑行活动安全约定', `${shown('scene-2')}
<p>一起骑，才更要守规矩。参加活动前，请先记住三件事：</p>
<ol><li>新手走前面，老手压后，不超领队</li><li>间隔两秒以上，弯道里不并排</li><li>饮酒、疲劳，一律不上车</li></ol>`],
  ['欢迎来到Quelmar', `${shown('banner-1', 1400, 420)}
<p>在这里，您可以租到附近骑友的摩托车，也可以把闲置的车租出去。第一次来，先完成实名认证，之后租车只要几分钟。</p>
<p>祝您一路平安，玩得开心！</p>`],
]

export function seedAnnouncements() {
  // Ids fall as dates go back: the first gets 801 + 8 - 0 = 809 and day -2, the last 802 and day
  // -65. One put on top would take 810 and the others would keep their ids, but each would move
  // back nine days.
  insert(announcements, news.map(([title, content], n) =>
    ({ id: String(801 + news.length - n), title, content, createTime: day(-2 - 9 * n, '10:00') })))
}
