import { device } from '@/platform/device/device';

/** The size of the phone for which the screens were designed. */
const drawing = { width: 375, height: 812 };

const { width, height } = device;
/** Wide windows keep the sizes of a large phone. */
const scale = Math.min(width, 430) / drawing.width;

/** What a length of the design comes to on this screen. */
export const pxToDp = (size: number): number => size * scale;

export const UiUtils = {
  screenWidth: width,
  screenHeight: height,
  /** What posters measure themselves by. */
  uiWidth: Math.min(width, 430),
  autoWidth: pxToDp,
  autoHeight: (size: number): number => (size * height) / drawing.height,
};
