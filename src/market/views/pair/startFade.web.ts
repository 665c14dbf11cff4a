interface Fade {
  view: unknown;
  shade: number;
}

/** A value that scripts move has a browser paint the whole page sixty times a second: it fades the view by itself. */
export const startFade = ({ view, shade }: Fade): (() => void) => {
  if (!(view instanceof HTMLElement)) return () => {};
  const fade = view.animate({ opacity: [0, shade, shade, 0], offset: [0, 0.4, 0.5, 1] }, 1000);
  return () => fade.finish();
};
