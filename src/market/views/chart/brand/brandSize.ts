import { PixelRatio, Platform, useWindowDimensions } from 'react-native';

const full = { width: 249, height: 48 };

/** The size of the brand over a chart. On narrow Android phones it keeps clear of the price axis. */
export const brandSizeFor = (windowWidth: number, yAxisWidth: number, isAndroid: boolean) => {
  const space = windowWidth - 2 * yAxisWidth;
  if (!isAndroid || windowWidth <= 0 || space >= full.width) return full;
  const width = space - 16;
  return { width, height: (width * full.height) / full.width };
};

export const useBrandSize = (yAxisWidthPixels: number) =>
  brandSizeFor(useWindowDimensions().width, yAxisWidthPixels / PixelRatio.get(), Platform.OS === 'android');
