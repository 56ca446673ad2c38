/** Who runs the market, as its agreements name it. Back end and build read the same settings. */
export const operatorOf = (env: Partial<Record<string, string>>) => ({
  name: env.OPERATOR_NAME ?? '北京摩行里程科技有限公司',
  address: env.OPERATOR_ADDRESS ?? '北京市朝阳区骑行路1号2层201室',
  phone: env.OPERATOR_PHONE ?? '400-000-0000',
  mail: env.OPERATOR_MAIL ?? 'service@quelmar.example',
  /** Whom owners can turn to */
  contact: env.OPERATOR_CONTACT ?? '客服主管',
  contactIdCard: env.OPERATOR_CONTACT_ID_CARD ?? '110000000000000000',
  /** Applies the users' stored signatures to their contracts */
  signingService: env.OPERATOR_SIGNING_SERVICE ?? '平台合作的第三方电子签名服务机构',
  signingPlace: env.OPERATOR_SIGNING_PLACE ?? '北京市朝阳区',
})
