import mark from '../../src/assets/logo.svg?raw'
import { settings } from '../settings'

/**
 * The operator's documents. The app shows them in a frame without a title bar, so each begins with its own title and
 * keeps clear of the phone's status bar, and ends above the button that leads back.
 */

const { name, address, phone, mail, since } = settings.operator

const escaped = (text: string) => text.replace(/[&<>"]/g, sign => `&#${sign.charCodeAt(0)};`)

export const page = (title: string, body: string) => `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, viewport-fit=cover">
<title>${title}</title>
<link rel="icon" href="data:,">
<style>
  body { max-width: 40em; margin: auto; padding: calc(24px + env(safe-area-inset-top)) 20px 88px; color: #333;
    font: 15px/1.8 system-ui, "PingFang SC", "Noto Sans CJK SC", "Microsoft YaHei", sans-serif; overflow-wrap: anywhere }
  h1 { margin: 0; font-size: 22px; line-height: 1.4; color: #222 }
  h2 { margin: 28px 0 6px; font-size: 17px; color: #222 }
  h2::before { content: ""; display: inline-block; width: 4px; height: 15px; margin-right: 8px; border-radius: 2px; background: #f9db00; vertical-align: -1px }
  p { margin: 0 0 8px }
  small { color: #767676 }
  svg { width: 96px }
  .centre { text-align: center; padding-top: 12vh }
  .centre a { display: inline-block; margin: 28px 0 12px; padding: 10px 48px; border-radius: 24px; background: #f9db00; color: #222; font-weight: 600; text-decoration: none }
</style>
${body}
</html>`

/** Chapters written as plain text: a line that begins with "#" is a heading, every other one a paragraph. */
const written = (title: string, text: string) => page(title, `<h1>${title}</h1><p><small>生效日期：${escaped(since)}</small></p>
${escaped(text).trim().split(/\n\s*/).map(line => line.startsWith('# ') ? `<h2>${line.slice(2)}</h2>` : `<p>${line}</p>`).join('\n')}`)

const contact = `${name}，地址：${address}，客服电话：${phone}，邮箱：${mail}。`

export const userAgreement = written('用户服务协议', `
  欢迎使用本应用。本协议由您与${name}（以下称“我们”）订立。我们提供摩托车租赁、二手摩托车交易和骑行社区的信息与交易服务。请您在注册前读完本协议，尤其是关于费用、押金和责任的内容。您勾选同意并完成注册或登录，即表示接受本协议。
  # 一、账号
  1. 您应当年满18周岁并具有完全民事行为能力。租车、购车或发布车辆前，您需要完成实名认证；驾驶摩托车必须持有准驾车型相符的有效驾驶证。
  2. 您可以用手机号、微信或支付宝登录。请妥善保管密码和验证码，不要把账号借给他人；发现账号被盗用请立即修改密码并联系我们。
  3. 您提供的姓名、证件和联系方式应当真实、完整，变更后请及时更新。使用他人证件的，我们会停用账号，由此产生的损失由您承担。
  4. 您可以在“设置—注销账户”中注销账号。有未完成的订单或未结清的押金、赔偿时，需要先处理完毕。
  # 二、租赁摩托车
  1. 车辆信息由车主或商家发布。您提交订单并支付后，租赁关系按订单内容和《摩托车租赁合同》成立，合同对取车、里程、超时、车损和违章另有约定的，以合同为准。
  2. 取车时请与车主一起核对车况、里程、油量和随车装备，并拍照上传；没有当场提出的明显损伤，还车时可能难以分清责任。
  3. 租期内请遵守交通法规，佩戴头盔。不得酒后驾驶、竞速、载货营运，也不得转租、抵押或交给无证人员驾驶。
  4. 续租、变更租期和提前还车都需要在应用内提出。逾期不还且联系不上的，车主可以依法收回车辆并报警。
  # 三、租金与押金
  1. 下单页会逐项列出租金、服务费、保险、装备租金、车辆押金和违章押金，您支付的就是页面显示的总额。
  2. 车辆押金用于担保车辆和装备完好归还，车主验收后退还；违章押金用于处理租期内的交通违章，查询期满且没有未处理违章后退还。
  3. 从押金中扣款应当说明原因和金额，并附照片或单据。您不同意的，可以在应用内申请客服介入，争议部分在处理期间暂不支付给任何一方。
  4. 取消订单的费用以取消页面当时显示的金额为准。因车主原因不能交车的，全额退款。
  # 四、车主与商家的义务
  1. 车辆应当来源合法、手续齐全、年检和交强险有效，照片和描述与实车一致。隐瞒事故、改装或抵押情况的，承担由此造成的损失。
  2. 按约定的时间和地点交付能够安全行驶的车辆，并提醒承租人车辆的特别之处。
  3. 车辆不能出租的日期请提前在日历中设置。无正当理由多次拒单的，我们可能降低车辆的展示或将其下架。
  4. 承租人的证件和电话只能用于履行订单，不得保存、公开或转给他人。
  # 五、二手车交易
  1. 我们为买卖双方提供信息展示、沟通和付款服务，不是车辆的卖方或买方，页面另有说明的除外。
  2. 卖家应当如实说明里程、事故、维修和过户次数。买家付款前应当看车、试驾并核对登记证书、行驶证和车架号。
  3. 双方应当在约定期限内办理转移登记。过户前的违章和费用由卖家承担，交付后的由买家承担，双方另有约定的除外。
  # 六、社区规则
  1. 您对自己发布的文字、图片和视频负责，并保留其权利；您允许我们为展示和推荐这些内容而在应用内免费使用，删除后即停止。
  2. 不得发布违法、淫秽、暴力、歧视、侵犯隐私或虚假的内容，不得骚扰他人、刷评价、发布广告，也不得宣扬飙车等危险驾驶。
  3. 违反规则的内容会被删除，情节严重的会禁言或停用账号。您认为处理有误的，可以向客服申诉。
  4. 报名骑行活动前请评估路线和自己的能力。活动由发起人组织，参加者各自对自己的骑行安全负责。
  # 七、支付与发票
  1. 付款通过微信支付或支付宝完成，我们不保存您的支付密码和银行卡密码。退款原路退回，到账时间以支付机构为准。
  2. 车主收益在订单完成后计入账户，可以申请提现；法律要求代扣的税费会在提现时列明。
  3. 您可以在订单完成后申请发票。
  # 八、责任
  1. 我们对平台服务中的过错承担责任。用户之间因车辆、驾驶或交易产生的损失，由责任方承担；我们会按法律规定提供必要的信息并协助处理。
  2. 发生事故请先保证人身安全，报警并通知保险公司和车主。保险的范围和免赔以保险条款为准。
  3. 因不可抗力、通信或支付机构故障造成的中断，我们会尽快恢复，并在法律允许的范围内免除责任。本协议不排除任何依法不得排除的责任。
  # 九、协议变更与争议
  1. 协议有重要变更时，我们会在应用内提前公布。您不同意变更的，可以停止使用并注销账号；变更前已成立的订单仍按原约定履行。
  2. 本协议适用中华人民共和国法律。发生争议先协商解决；协商不成的，可以向被告所在地有管辖权的人民法院起诉，也可以向消费者协会投诉。
  # 十、联系我们
  ${contact}
`)

export const privacyPolicy = written('隐私政策', `
  ${name}（以下称“我们”）重视您的个人信息。本政策说明我们收集什么、为什么收集、交给谁、保存多久，以及您可以怎样管理。不提供某项信息只影响对应的功能，您仍然可以浏览车辆。
  # 一、我们收集的信息和用途
  1. 手机号：注册、登录、接收验证码，以及让订单双方取得联系。
  2. 微信、支付宝身份：您选择用它们登录时，我们取得账号标识、昵称和头像，用于识别您的账号和展示您的名字。
  3. 姓名、身份证号、身份证和驾驶证照片：用于实名认证，确认您有资格租车或购车，以及签订合同和投保。这些是敏感个人信息，照片会加上水印，只有您本人和您所租车辆的车主可以查看。
  4. 电子签名：用于签订租赁合同，查看范围与证件照片相同。
  5. 位置：经您允许后，用于显示所在城市、按距离排列附近的车辆，以及您主动发送位置或选择取车地点。我们不在后台持续定位；您可以拒绝，改为手动选择城市。
  6. 相机、相册中的照片和视频：只读取您主动选择或拍摄的内容，用于头像、车辆图片、取还车验车、评价和社区发布。上传时我们会去掉照片和视频里记录的拍摄地点。
  7. 聊天内容：用于把消息送达对方并保存聊天记录；在您举报或申请客服介入时，用于核实情况。
  8. 订单与支付信息：包括租期、金额、押金和支付结果，用于履行订单、退款、开票和结算。我们不取得您的支付密码。
  9. 紧急联系人、身高、驾龄等资料：由您自愿填写，用于事故联系和推荐合适的车辆。
  10. 收藏、浏览和搜索记录：用于显示您的收藏和历史，以及车辆的浏览次数。
  11. 剪贴板：登录页会识别其中推荐人的用户编号，注册时一并提交；剪贴板里的其他内容不会上传。
  12. 运行日志：包括访问的功能、时间和结果，用于排查故障和保障安全，不含您填写的内容。
  # 二、保存在手机上的信息
  应用会在您的手机上保存登录状态、您的资料副本和未发布的草稿。您可以在“设置—清理缓存”中清除。我们只使用维持登录所必需的 Cookie，不用它投放广告。
  # 三、我们向谁提供信息
  1. 订单的另一方：为交车和还车提供您的称呼、电话和所需证件信息。
  2. 支付机构（微信支付、支付宝）：订单号和金额，用于付款和退款。
  3. 信用服务机构：经您单独授权后，用于评估是否可以免押金。
  4. 保险公司：您选择投保时，提供姓名、证件号、电话和租期。
  5. 电子签名服务机构：姓名、证件号和签名，用于签订合同。
  6. 短信、地图和云存储服务商：分别取得手机号、位置坐标和加密传输的文件，只能按我们的要求处理。
  7. 法律要求的机关：仅限依法必须提供的内容。
  除此之外，我们不会向他人提供您的个人信息，也不会出售。
  # 四、保存期限与安全
  1. 信息保存在中国境内。账号信息保存到您注销为止；交易记录自交易完成之日起至少保存三年，这是法律的要求。
  2. 密码以不可还原的方式保存，验证码短时间内有效且只能使用一次，证件照片有访问限制。发生可能影响您的安全事件时，我们会及时通知您并向主管部门报告。
  # 五、您的权利
  1. 查看和更正：在“我的”中编辑资料，在“设置—账号安全”中更换手机号和密码。
  2. 删除：您可以删除自己发布的内容和聊天列表；也可以联系我们删除其他信息。
  3. 撤回授权：在手机系统设置中关闭位置、相机或相册权限。撤回不影响此前的处理。
  4. 注销：在“设置—注销账户”中操作。注销后我们会删除您的资料、证件照片和签名；依法必须保留的交易记录不再显示您的名字。
  5. 需要获取个人信息的副本，或对我们的处理有疑问，请与我们联系，我们会在15个工作日内答复。对答复不满意的，您可以向网信部门投诉。
  # 六、未成年人
  本应用面向年满18周岁的用户。如果您发现未成年人向我们提供了信息，请告诉我们，我们会尽快删除。
  # 七、政策变更与联系方式
  收集范围或用途有变化时，我们会在应用内公布并重新征得您的同意。
  ${contact}
`)

export const downloadPage = page('下载应用', `<div class="centre">${mark}
<h1>想骑就骑</h1><p>租摩托车、买二手车、约上骑友一起出发</p><a href="/">打开应用</a>
<p><small>用手机浏览器打开后，可以添加到主屏幕</small></p></div>
<script src="/html/download_page.js"></script>`)

/**
 * Whoever has recommended the app is named at the registration: this browser's app finds the id in the storage that they share, a
 * phone's app on the clipboard.
 */
export const downloadScript = `
const partner = new URLSearchParams(location.search).get('partner')
if (/^\\d{1,19}$/.test(partner)) {
  localStorage.setItem('referrer', JSON.stringify(partner))
  document.querySelector('a').addEventListener('click', () => {
    const field = document.createElement('textarea')
    field.value = partner
    document.body.append(field)
    field.select()
    document.execCommand('copy')
    field.remove()
  })
}`
