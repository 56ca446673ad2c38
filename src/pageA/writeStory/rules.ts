/** In a story, and each time that somebody adds photos to the wall. */
export const mostPictures = 15

/** What a story still lacks, if anything. */
export function missing({ pictures, text }: { pictures: string; text: string }) {
  if (!pictures) return '请上传照片'
  return text.trim() ? undefined : '请输入您写的故事'
}
