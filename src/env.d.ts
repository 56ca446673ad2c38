/// <reference types="vite/client" />

interface ImportMetaEnv extends Record<`OPERATOR_${string}`, string | undefined> {
  readonly VITE_SVC_URL?: string
  readonly VITE_CHAT_HOST?: string
  readonly VITE_MAP_URL?: string
  readonly VITE_MAP_API_KEY?: string
  readonly VITE_ARTICLE_URL?: string
  readonly VITE_PARTNER_ARTICLE_URL?: string
  readonly VITE_ALIPAY_APP_ID?: string
  readonly VITE_ALIPAY_LINK?: string
  readonly VITE_ALIPAY_LINK_IOS?: string
  readonly VITE_ALIPAY_PERMISSION_URL?: string
  readonly VITE_SERVICE_WECHAT?: string
  readonly VITE_SHARE_PICTURE?: string
  readonly VITE_TOPIC_PICTURE?: string
  readonly VITE_FEED_PICTURE?: string
  readonly VITE_APP_CODE_PICTURE?: string
  readonly VITE_OLDER_DOWNLOAD_URL?: string
  readonly VITE_DISCOUNT_BANNER?: string
  readonly VITE_LONG_RENT_PICTURE?: string
  readonly VITE_ADMIN_USER_IDS?: string
  readonly VITE_SUPER_ADMIN_USER_IDS?: string
  readonly VITE_MALL_SERVICE_ID?: string
  readonly VITE_MALL_SERVICE_NAME?: string
  readonly VITE_CONTACT_URL?: string
  readonly VITE_QUESTIONS_URL?: string
  readonly VITE_CONTEXT_PATH?: string
  readonly VITE_ENV?: string
  readonly VITE_TEST_USER_ID?: string
  // On a phone only, where they can't be missing
  readonly VITE_WECHAT_CODE_URL: string
  readonly VITE_MINI_PROGRAM_ID: string
  readonly VITE_SHARE_URL: string
}

// For the linter, which can't read single-file components.
declare module '*.vue' {
  import type { Component } from 'vue'

  const component: Component
  export default component
}
