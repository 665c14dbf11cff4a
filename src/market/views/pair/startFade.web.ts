interface Fade {
  view: unknown;
  shade: number;
}

const look = 'position: absolute; inset: 0; border-radius: inherit; background: #292C33; opacity: 0';

/**
 * A value that scripts move has a browser paint the whole page sixty times a second: it fades what darkens the view by itself.
 */
export const startFade = ({ view, shade }: Fade): (() => void) => {
  if (!(view instanceof HTMLElement)) return () => {};
  const dark = document.createElement('div');
  dark.style.cssText = look;
  // Below the text.
  view.prepend(dark);
  const fade = dark.animate({ opacity: [0, shade, shade, 0], offset: [0, 0.4, 0.5, 1] }, 1000);
  fade.onfinish = () => dark.remove();
  return () => fade.finish();
};
