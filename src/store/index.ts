import { defineStore } from 'pinia'
import { markRaw, watch } from 'vue'
import type { InvoiceableOrder } from '../api/invoice'
import type { Id } from '../api/endpoint'
import type { OwnService } from '../api/merchant'
import type { OtherInformation, RentalTerms } from '../api/secondVehicle'
import { orderselMessageReadOnlyCount, selectSensitiveWords, selectUserBannedState, selMessageReadonlyCount } from '../api/start'
import type { ConfigurationItem as UsedItem } from '../api/usedCar'
import type { ConfigurationItem, GearForm, InsuranceForm, SaleTermsForm } from '../api/vehicle'
import { showLoading } from '../platform/dialogs'
import { ownStored, store as keep, stored } from '../platform/storage'
import { windowSize } from '../platform/system'
import { setTabBadge } from '../platform/stack/tabs'
import { inFrame, readFrame, userIdOf, type Frame } from '../shared/chat/chatFrames'
import type { Principal } from '../shared/merchants/principal'
import type { RegionNode } from '../shared/places/regions'
import { accepted, arrived } from '../shared/reply'
import { ChatSocket } from './chatSocket'

/** What the whole app shares while it runs, and what pages hand to each other. */

/** The current place: province, city, district, longitude and latitude. */
interface Region {
  provinceL?: string
  cityL?: string
  count?: string
  jD?: number
  wD?: number
}

/** What is about to be published. */
export interface Posting {
  /** An article's is the list of its blocks. */
  content: string | string[]
  imgArr?: string | string[]
  videoName?: string
  videoLink?: string
}

interface PartnerApplication {
  /** The chosen kinds of business. */
  idArr: Id[]
  otherBusiness: string
  province: string
  city: string
}

/** Hand-offs between pages, there again when the phone has reloaded the app. */
const handOffs = () => ({
  region: {} as Region,
  timeCity: {} as { startTime?: string; endTime?: string; cityName?: string },
  partnerId: '',
  /** The first step of an application to be an area partner. */
  registerPeople: {} as Partial<PartnerApplication>,
  /** Who brought this user here, sent at registration. */
  superId: '',
  /** Who the user is at WeChat, until a phone number is bound to it. */
  unionId: '',
  /** The message opened last. Its own page reads its query: opened again later, it would find another one here. */
  msgDetails: { id: '', title: '', deatils: '' } as { id: Id; title: string; content?: string },
  articleTitle: '',
  articleContent: '',
  articleParagraph: '',
  idArr: [] as Id[],
  idArrName: undefined as string[] | undefined,
  /** A merchant's own services as they have been changed but not saved yet; undefined: they haven't. */
  serviceList: undefined as OwnService[] | undefined,
  /** Who has just been chosen to run a branch, until its form takes it. */
  principal: undefined as Principal | undefined,
  /** From which days earnings are shown, as their midnights in milliseconds; empty for no limit. */
  earningsPeriod: { beginTime: '', endTime: '' },
  /** Sale terms for the rental form, with the name of the chosen rebate. Empty: none. */
  SellingCarInfo: {} as Partial<SaleTermsForm & { names: string }>,
  /** The vehicle that has just been published. */
  UpLoadCarId: '',
  // Settings for the vehicle just published, each as its page left it; the empty list or object: not set.
  /** The four long-rent discounts in the order of their tiers. */
  SetDiscount: [] as string[],
  setCarSet: [] as [] | { configList: ConfigurationItem[]; carInfo: string },
  carEquipment: [] as GearForm[],
  setInsurance: {} as Partial<InsuranceForm>,
  // What the sale form leaves to pages of their own; the empty list or object: nothing yet.
  secondCarInfo: {} as Partial<OtherInformation & { lbVehicleTypeName: string }>,
  /** Ids of the chosen promises. */
  serviceCommitmentList: [] as Id[],
  /** The chosen ones of the fixed items, and the seller's own. */
  carSetList: [] as UsedItem[],
  customCarSetList: [] as UsedItem[],
  /** Whose these are, once all of them have been read; "" for a new vehicle. */
  salePartsOf: undefined as Id | undefined,
  CarRentalInfo: {} as Partial<RentalTerms>,
  /** The order to be invoiced. Empty: none is chosen. */
  orderInfo: {} as Partial<InvoiceableOrder>,
})

type HandOffs = ReturnType<typeof handOffs>

const sharedState = () => ({
  /** The region tree that a page loaded last. */
  CHINA_REGIONS: undefined as RegionNode[] | undefined,
  /** The signed-in user as the chat service knows it; empty until the user is registered there. */
  userTalkId: '',
  wsOpen: false,
  ws: undefined as WebSocket | undefined,
  msgNoRead: 0,
  /** The last chat frame. `onFrame` hears every one of a burst. */
  nowMsg: '' as Frame | '',
  /** The server has been asked for its unread counts in this run. */
  jiaobiaoBug: false,
})

const messagesTab = 2

/** How often the unread count has changed here, and how often the server has been asked for its own. */
let [changes, asked] = [0, 0]

export const useStore = defineStore('shared', {
  state: () => ({ ...sharedState(), ...handOffs(), ...ownStored('handOffs')?.values }),

  actions: {
    SET_REGION(region: Region) { this.region = region },
    SET_USERTALKID(id: string) { this.userTalkId = id },
    SET_WSOPEN(open: boolean) { this.wsOpen = open },
    SET_WS(socket: WebSocket) { this.ws = markRaw(socket) },
    SET_MSG_NO_READ(more: number) { this.showUnread(this.msgNoRead + more) },
    DEL_MSG_NO_READ(fewer: number) { this.showUnread(this.msgNoRead - fewer) },
    CLOSE_MSG_NO_READ() { this.showUnread(0) },
    SET_NOWMSG(frame: Frame) { this.nowMsg = frame },
    SET_MSG_BUG() { this.jiaobiaoBug = true },
    SET_SUPERID(id: string) { this.superId = id },
    SET_UNIONID(id: string) { this.unionId = id },
    SET_MSG_DETAILS(message: HandOffs['msgDetails']) { this.msgDetails = message },
    SET_REGISTER_PEOPLE(application: PartnerApplication) { this.registerPeople = application },
    SET_TIMECITY(filter: HandOffs['timeCity']) { this.timeCity = filter },
    SET_PARTNERID(id: string) { this.partnerId = id },
    SET_ARTICLETITLE(text: string) { this.articleTitle = text },
    SET_ARTICLECONTENT(text: string) { this.articleContent = text },
    SET_ARTICLEPARAGRAPH(text: string) { this.articleParagraph = text },
    SET_IDARR(ids: Id[]) { this.idArr = ids },
    SET_IdARRNAME(names: string[]) { this.idArrName = names },
    SET_SERVICE(services: OwnService[]) { this.serviceList = services },
    REMOVE_SERVICE() { this.serviceList = undefined },
    SET_SELLINGCARINFO(info: HandOffs['SellingCarInfo']) { this.SellingCarInfo = info },
    SET_UPLOADCARID(id: string) { this.UpLoadCarId = id },
    SET_DISCOUNT(tiers: string[]) { this.SetDiscount = tiers },
    SET_CARSET(configuration: HandOffs['setCarSet']) { this.setCarSet = configuration },
    SET_CAREQUIPMENT(equipment: HandOffs['carEquipment']) { this.carEquipment = equipment },
    SET_INSURANCE(insurance: HandOffs['setInsurance']) { this.setInsurance = insurance },
    SET_SECONDCARINFO(info: HandOffs['secondCarInfo']) { this.secondCarInfo = info },
    SET_SERVICECOMMITMENTLIST(ids: Id[]) { this.serviceCommitmentList = ids },
    SET_CARSETLIST(items: UsedItem[]) { this.carSetList = items },
    SET_CUSTOMERCARSET(items: UsedItem[]) { this.customCarSetList = items },
    SET_CARRENTALINFO(info: HandOffs['CarRentalInfo']) { this.CarRentalInfo = info },
    SET_ORDERINFO(order: HandOffs['orderInfo']) { this.orderInfo = order },

    getphoneinfo() { return Promise.resolve({ windowHeight: windowSize().height }) },

    // --- posting ---------------------------------------------------------------------------------

    /** May this user post at all? `bannedState` 2 = not until `bannedDuration`. */
    ifCanMessage(who: { userId: Id }) { return selectUserBannedState(who) },

    /** Do a text and its media pass the check for sensitive words? */
    async requireMessage({ content, imgArr = '', videoName = '', videoLink = '' }: Posting) {
      const hideLoading = showLoading('发布中', { mask: true })
      try {
        return await selectSensitiveWords({ text: content, imgUrl: imgArr, videoName, videoUrl: videoLink })
      } finally {
        hideLoading()
      }
    },

    // --- the chat socket -------------------------------------------------------------------------

    /** Opens the socket of a chat user, unless it is open or opening already. */
    wsInit(userTalkId: string) { chatSocket.open(userTalkId) },

    /** Listens on the open socket. Every frame counts one, but for the user's own words: some services send them back. */
    wxContent() {
      this.ws!.onmessage = ({ data }: MessageEvent<string>) => {
        const frame = readFrame(data)
        if (!frame) return console.warn('a chat frame that is no JSON')
        if (inFrame(frame).message?.message.chatRoomMessageSingFrom !== this.userTalkId) this.SET_MSG_NO_READ(1)
        this.SET_NOWMSG(frame)
      }
    },

    /** Closes the socket; like every close it is followed by a new one. */
    wxClose() { chatSocket.renew() },

    /** Since when can't anything arrive any more that was sent over an earlier socket? */
    wsSettledAt: () => chatSocket.settledAt,

    /** Never below 0: the message after that must show again. */
    showUnread(count: number) {
      changes++
      this.msgNoRead = Math.max(count, 0)
      setTabBadge(messagesTab, this.msgNoRead ? String(this.msgNoRead) : '')
    },

    /**
     * Puts the server's unread counts in the place of what has been counted here. Asks again when that has changed
     * meanwhile: nobody could tell whether the answer has the change in it.
     */
    async readUnread() {
      this.SET_MSG_BUG()
      const { userTalkId } = this
      if (!userTalkId) return
      const mine = ++asked
      let before, unread
      do {
        before = changes
        const [messages, chats] = await Promise.all([
          accepted(orderselMessageReadOnlyCount({ userId: userIdOf(userTalkId), readonly: 2 }), { quiet: true }),
          arrived(selMessageReadonlyCount({ UUID: userTalkId })),
        ])
        if (!messages || chats?.data?.code !== 0 || mine !== asked || this.userTalkId !== userTalkId) return
        unread = (messages.result || 0) + (chats.data.data || 0)
      } while (before !== changes)
      this.showUnread(unread)
    },

    /** Where the phone is belongs to nobody. */
    forgetHandOffs() { Object.assign(this, handOffs(), { region: this.region }) },

    /** For whoever signs in to the app, or to another partner account. */
    forgetPartner() {
      const { partnerId, timeCity, registerPeople } = handOffs()
      Object.assign(this, { partnerId, timeCity, registerPeople })
    },

    /** The user is gone: no frame, no count and no name of theirs may reach the next one. */
    signedOut() {
      chatSocket.close()
      this.ws = undefined
      this.userTalkId = ''
      this.nowMsg = ''
      this.jiaobiaoBug = false
      this.showUnread(0)
    },
  },
})

/** From now on they are there again when the phone has reloaded the app. */
export function keepHandOffs() {
  const store = useStore()
  const names = Object.keys(handOffs()) as (keyof HandOffs)[]
  const present = () => Object.fromEntries(names.map(name => [name, store[name]]))
  watch(present, values => keep('handOffs', { userId: stored('userId'), values }), { deep: true })
}

const chatSocket = new ChatSocket(
  socket => {
    const store = useStore()
    store.SET_WS(socket)
    store.SET_WSOPEN(true)
    store.wxContent()
    // What came while there was no socket is known to the server alone.
    if (store.jiaobiaoBug) void store.readUnread()
  },
  () => useStore().SET_WSOPEN(false),
)
