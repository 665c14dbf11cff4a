import { domToJpeg } from 'modern-screenshot';

interface Size {
  width: number;
  height: number;
  /** Of its file. */
  name?: string;
}

/** Browsers tell how a text with a limited number of lines is laid out, but don't take that back: it would be cut without "…". */
const limitLines = (copy: Node) => {
  if (copy instanceof HTMLElement && Number(copy.style.webkitLineClamp)) copy.style.display = '-webkit-box';
};

/** A view as a picture, which its address holds. `size` is the view's own, also where it is shown smaller. */
export const drawView = async (view: unknown, { name, ...size }: Size): Promise<string> => {
  if (!(view instanceof HTMLElement)) throw new TypeError('Only what stands on the page can be drawn');
  const address = await domToJpeg(view, { ...size, scale: 3, quality: 1, onCloneEachNode: limitLines });
  // Its address names it, as that of a file does.
  return name === undefined ? address : address.replace(';', `;name=${name};`);
};
