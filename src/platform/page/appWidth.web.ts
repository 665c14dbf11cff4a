/**
 * In wide windows, `index.html` limits the app to the width of a phone. Returns that width to all code, including libraries,
 * which read it from `visualViewport`. Divided by the zoom factor, like the original value.
 */
const viewportPrototype = globalThis.VisualViewport?.prototype;
const { get } = (viewportPrototype && Object.getOwnPropertyDescriptor(viewportPrototype, 'width')) ?? {};
if (get)
  Object.defineProperty(viewportPrototype, 'width', {
    configurable: true,
    get(this: VisualViewport): number {
      return Math.min(get.call(this), document.body.offsetWidth / this.scale);
    },
  });
