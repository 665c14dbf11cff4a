import { PixelRatio, Platform, useWindowDimensions } from 'react-native';

const fullSize = { width: 249, height: 48 };

/** Size of the logo in a chart. On narrow Android phones, it is smaller, to avoid the price axis. */
export const brandSizeFor = (windowWidth: number, yAxisWidth: number, isAndroid: boolean) => {
  // The logo is centered, so it needs the same distance on both sides.
  const space = windowWidth - 2 * yAxisWidth;
  if (!isAndroid || windowWidth <= 0 || space >= fullSize.width) return fullSize;
  const width = space - 16;
  return { width, height: (width * fullSize.height) / fullSize.width };
};

export const useBrandSize = (yAxisWidthPixels: number) =>
  brandSizeFor(useWindowDimensions().width, yAxisWidthPixels / PixelRatio.get(), Platform.OS === 'android');
