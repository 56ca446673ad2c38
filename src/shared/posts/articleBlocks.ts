import type { ArticleBlock as StoredBlock } from '../../api/circle'
import { picturesIn } from '../display'
import { withoutCommas } from '../forms/withoutCommas'

/** A part of an article that is being written: one of the three. */
export interface ArticleBlock {
  contentText?: string
  /** A heading */
  Paragraph?: string
  /** The address of a picture */
  images?: string
}

/** The blocks as the back end takes them; those whose text has been emptied stay behind. */
export function articleLists(blocks: ArticleBlock[]) {
  const filled = blocks.filter(({ images, contentText, Paragraph }) => images || (contentText ?? Paragraph)?.trim())
  return {
    content: filled.map(({ images, contentText, Paragraph }) => images ?? withoutCommas(contentText ?? Paragraph!)),
    paragraph: filled.map((_, place) => place),
    imagesarr: filled.flatMap(({ images }) => images ?? []),
  }
}

/** Why it can't be published yet. */
export const missingIn = ({ title, content }: { title: string; content: string[] }) =>
  !title.trim() ? '文章标题不可为空' : !content.length ? '点击"文字图标"编辑文章内容' : undefined

/** A text that only mentions an address stays a text. Records without a list of pictures have nothing but the block itself. */
export function isPicture({ content }: StoredBlock, { imagesarr }: { imagesarr?: string | null }) {
  return imagesarr === undefined ? /^https?:\/\/[\w-]+(\.[\w-]+)+(:\d+)?(\/\S*)?$/.test(content) : picturesIn(imagesarr).includes(content)
}
