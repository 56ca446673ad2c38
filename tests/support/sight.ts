/** Nothing has a size here: a test says by `toEnd` what comes into sight. */
export class FakeSight {
  static all = new Set<FakeSight>()

  element?: Element

  constructor(readonly tell: (entries: { isIntersecting: boolean }[]) => void) {}

  observe(element: Element) {
    this.element = element
    FakeSight.all.add(this)
  }
  unobserve() { this.disconnect() }
  disconnect() { FakeSight.all.delete(this) }

  /** The user scrolls there from elsewhere; not to what stands on a tab that isn't shown. */
  comes() {
    if (this.element!.closest('[aria-hidden=true], [style*="display: none"]')) return
    for (const isIntersecting of [false, true]) this.tell([{ isIntersecting }])
  }
}
