import { config } from '../../config'

/** Of the operator, for what riders share. They are no part of `config`, which every start of the app pays for. */
const { VITE_APP_CODE_PICTURE, VITE_FEED_PICTURE, VITE_OLDER_DOWNLOAD_URL, VITE_TOPIC_PICTURE } = import.meta.env

export const downloadPage = `${config.svcUrl}/html/download_page.html`
/** Where links to articles and topics lead. */
export const olderDownloadPage = VITE_OLDER_DOWNLOAD_URL ?? downloadPage
/** On the cards by which the mini-program shares a topic, and the feed. */
export const topicPicture = VITE_TOPIC_PICTURE ?? config.sharePicture
export const feedPicture = VITE_FEED_PICTURE ?? config.sharePicture
/** Leads to the app's download; without it one is drawn. */
export const appCodePicture = VITE_APP_CODE_PICTURE ?? ''
