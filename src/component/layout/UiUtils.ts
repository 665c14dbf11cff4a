import { device } from '@/platform/device/device';

/** Screen size of the design. */
const designSize = { width: 375, height: 812 };

/** Size of the window when the app was started. */
const { width, height } = device;
/** Limits sizes in wide windows to those of a large phone. */
const scale = Math.min(width, 430) / designSize.width;

/** Converts a length of the design to this screen. */
export const pxToDp = (size: number): number => size * scale;

export const UiUtils = {
  screenWidth: width,
  screenHeight: height,
  /** Reference width of posters. */
  uiWidth: Math.min(width, 430),
  autoWidth: pxToDp,
  /** Converts a height of the design in proportion to the window's height, without a limit. */
  autoHeight: (size: number): number => (size * height) / designSize.height,
};
