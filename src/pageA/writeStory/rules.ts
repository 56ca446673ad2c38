/** What a story still lacks, if anything. */
export function missing({ pictures, text }: { pictures: string; text: string }) {
  if (!pictures) return '请上传照片'
  return text ? undefined : '请输入您写的故事'
}
