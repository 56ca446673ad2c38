import { deleteArticleInfo, updateArticleBoutique, updateArticlePlacedtop, type MixedPost } from '../../../api/circle'
import type { Id, Reply } from '../../../api/endpoint'
import { confirm, toast } from '../../../platform/dialogs'
import { kindOf } from '../../../shared/posts/postKinds'
import { accepted } from '../../../shared/reply'

/** What the owner of a circle can do with a post there. `reload` shows what has become of it. */
export function ownerActions(circleid: Id, reload: () => Promise<unknown>) {
  async function act(request: Promise<Reply<unknown>>, done = '操作成功') {
    if (!await accepted(request)) return
    toast(done)
    await reload()
  }

  return (post: MixedPost) => {
    const { id } = post
    const contenttype = post.contenttype ?? 1
    const marks = contenttype !== 1 ? [] : [
      post.boutique === 1
        ? { name: '取消精华', run: () => act(updateArticleBoutique({ id, boutique: 2 }), '取消成功') }
        : { name: '设为精华', run: () => act(updateArticleBoutique({ id, boutique: 1 })) },
      post.placedtop === 1
        ? { name: '取消置顶', run: () => act(updateArticlePlacedtop({ id, placedtop: 2, circleid }), '取消成功') }
        : { name: '置顶文章', run: () => act(updateArticlePlacedtop({ id, placedtop: 1, circleid })) },
    ]
    const remove = async () => { if (await confirm({ title: '提示', text: '确定要删除吗' })) await act(deleteArticleInfo({ id, contenttype })) }
    return [...marks, { name: `删除${kindOf(post).name}`, run: remove }]
  }
}
