interface Fade {
  view: unknown;
  /** Opacity of the dark layer at its darkest. */
  shade: number;
}

const shadeStyle = 'position: absolute; inset: 0; border-radius: inherit; background: #292C33; opacity: 0';

/**
 * Darkens a changed price for a second. Returns a function that ends this early. Uses a CSS animation of an additional element,
 * as an animated value would make browsers repaint the whole page for each frame.
 */
export const startFade = ({ view, shade }: Fade): (() => void) => {
  if (!(view instanceof HTMLElement)) return () => {};
  const shadeElement = document.createElement('div');
  shadeElement.style.cssText = shadeStyle;
  // First, so that it is below the text.
  view.prepend(shadeElement);
  const fade = shadeElement.animate({ opacity: [0, shade, shade, 0], offset: [0, 0.4, 0.5, 1] }, 1000);
  fade.onfinish = () => shadeElement.remove();
  return () => fade.finish();
};
