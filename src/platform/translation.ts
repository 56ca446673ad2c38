/**
 * A browser that translates the page puts an element of its own in the place of each text, and the app would go on writing
 * into the text that has gone. One that changes takes its place back, and is translated anew.
 */

/** By the text: what stands for it. */
const translations = new WeakMap<Node, Element>()

const observer = new MutationObserver(records => {
  for (const { type, target, removedNodes: [text], addedNodes: [added], previousSibling, nextSibling } of records) {
    if (type === 'characterData') translations.get(target)?.replaceWith(target)
    if (!(text instanceof Text) || text.isConnected) continue
    const translation = [added, previousSibling, nextSibling].find(node => node?.nodeName === 'FONT')
    if (!translation) continue
    translations.set(text, translation as Element)
    observer.observe(text, { characterData: true })
  }
})
observer.observe(document.body, { childList: true, subtree: true })

// What is new before such a text comes before its translation, or to the end: a place that is not in the page the browser
// refuses, and the app would never draw that page again.
const insertBefore = Reflect.get(Node.prototype, 'insertBefore')
Node.prototype.insertBefore = function <New extends Node>(added: New, next: Node | null) {
  const place = next && !next.parentNode ? translations.get(next) ?? null : next
  return insertBefore.call<Node, [New, Node | null], New>(this, added, place)
}
