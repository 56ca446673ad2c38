import { h, type VNode } from 'vue'
import { openPage } from '../../platform/pages'

const address = (text: string | null) => text && /^(https?:)?\//i.test(text) ? text : undefined
/** Editors also put pictures into the text itself. */
const picture = (text: string | null) => text && /^data:image\//i.test(text) ? text : address(text)

/** What an announcement may consist of. Of everything else the text alone is shown. */
const allowed = new Map<string, (element: HTMLElement) => object>([
  ...['p', 'div', 'span', 'br', 'hr', 'h1', 'h2', 'h3', 'h4', 'h5', 'h6', 'strong', 'b', 'em', 'i', 'u', 's', 'sub', 'sup', 'blockquote', 'pre', 'code',
    'ul', 'ol', 'li', 'table', 'thead', 'tbody', 'tr', 'th', 'td'].map(tag => [tag, () => ({})] as const),
  ['img', element => ({
    src: picture(element.getAttribute('src')), alt: element.getAttribute('alt') ?? '',
    // They keep its space until it comes.
    width: Number(element.getAttribute('width')) || undefined, height: Number(element.getAttribute('height')) || undefined,
  })],
  ['video', element => ({
    src: address(element.getAttribute('src') ?? element.querySelector('source')?.getAttribute('src') ?? null),
    poster: address(element.getAttribute('poster')), controls: true, playsinline: true, preload: 'metadata',
  })],
  ['a', element => {
    const url = address(element.getAttribute('href'))
    return url ? { role: 'link', tabindex: 0, onClick: () => openPage('pages/webview', { url }) } : {}
  }],
])

/** Their text is no text for people. */
const silent = ['script', 'style', 'title', 'template', 'noscript', 'iframe', 'object', 'svg', 'math', 'textarea', 'select']

function draw(node: Node): (VNode | string)[] {
  if (node.nodeType === Node.TEXT_NODE) return [node.textContent ?? '']
  if (node.nodeType !== Node.ELEMENT_NODE) return []
  const element = node as HTMLElement
  const tag = element.localName
  if (silent.includes(tag)) return []
  const inner = [...element.childNodes].flatMap(draw)
  const attributes = allowed.get(tag)?.(element)
  if (!attributes) return inner
  const { color, textAlign, fontWeight } = element.style
  return [h(tag, { ...attributes, style: { color, textAlign, fontWeight } }, inner)]
}

/**
 * Draws HTML from the operator's editor. Every element is made anew with nothing but what the list allows, so that no
 * handler, frame or form gets into the app.
 */
export const richText = (html: string) => draw(new DOMParser().parseFromString(html, 'text/html').body)
