import type { SignUpForm } from '../../api/activity'

/** What whoever comes must tell, in the order of the form. */
export const signUpFields = [
  { key: 'lbName', caption: '姓名', hint: '请输入您的姓名', missing: '请输入姓名' },
  { key: 'lbCard', caption: '身份证号码', hint: '请输入您的身份证号', missing: '请输入身份证号' },
  { key: 'lbMobile', caption: '联系方式', hint: '请输入您的联系方式', missing: '请输入您的联系方式' },
  { key: 'lbEmergencyContact', caption: '紧急联系人', hint: '请输入您的紧急联系人', missing: '请输入您的紧急联系人' },
  { key: 'lbEmergencyContactMobile', caption: '紧急联系人电话', hint: '请输入您的紧急联系人电话号码', missing: '请输入您的紧急联系人电话号码' },
  { key: 'lbLicensePlateNumber', caption: '车牌号码', hint: '请输入您的车牌号码', missing: '请输入上保险的车牌号码' },
] as const satisfies { key: keyof SignUpForm; [text: string]: string }[]

export type SignUpField = typeof signUpFields[number]['key']

export const refusedSignUp = (form: Partial<Record<SignUpField, string>>) => signUpFields.find(({ key }) => !form[key])?.missing
