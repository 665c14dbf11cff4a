/**
 * In a wide window the app is as wide as a phone: `index.html` says how wide. Whoever asks for the width of the screen is
 * told that of the app, libraries too. They ask for what is seen of the page, which is less once two fingers zoom in.
 */
const seen = globalThis.VisualViewport?.prototype;
const { get } = (seen && Object.getOwnPropertyDescriptor(seen, 'width')) ?? {};
if (get)
  Object.defineProperty(seen, 'width', {
    configurable: true,
    get(this: VisualViewport): number {
      return Math.min(get.call(this), document.body.offsetWidth / this.scale);
    },
  });
