import { device } from '@/platform/device';

/** The page on which the screens were drawn. */
const drawing = { width: 375, height: 812 };

const { width, height, pixelRatio } = device;
/** Wide windows keep the sizes of a large phone. */
const scale = Math.min(width, 430) / drawing.width;

/** A length of the drawings on this screen. */
export const pxToDp = (size: number): number => size * scale;

/** Device pixels, as charts report them, in layout units, and back. */
export const px2dp = (size: number): number => size / pixelRatio;
export const dp2px = (units: number): number => units * pixelRatio;

export const UiUtils = {
  screenWidth: width,
  screenHeight: height,
  /** What posters measure themselves by. */
  uiWidth: Math.min(width, 430),
  autoWidth: pxToDp,
  autoHeight: (size: number): number => (size * height) / drawing.height,
};
