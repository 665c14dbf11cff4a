import { domToJpeg } from 'modern-screenshot';

interface Size {
  width: number;
  height: number;
  /** File name without extension, of letters, digits, "_" and "-". */
  name?: string;
}

/**
 * Browsers report another `display` value for texts with a line limit than they accept. Restores it, as the text would otherwise
 * be cut off without "…".
 */
const limitLines = (copy: Node) => {
  if (copy instanceof HTMLElement && Number(copy.style.webkitLineClamp)) copy.style.display = '-webkit-box';
};

/** Renders a view as a JPEG, and returns it as data URL. `size` is the view's actual size, even if it is displayed smaller. */
export const renderView = async (view: unknown, { name, ...size }: Size): Promise<string> => {
  if (!(view instanceof HTMLElement)) throw new TypeError('Only what stands on the page can be drawn');
  const address = await domToJpeg(view, { ...size, scale: 3, quality: 1, onCloneEachNode: limitLines });
  // Adds the file name to the data URL, from which `savePicture` reads it.
  return name === undefined ? address : address.replace(';', `;name=${name};`);
};
