import { useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Constants } from '@/platform/build/constants';

/** Minimum height of the trade form at the bottom of a page. */
const DEFAULT_SHEET_BOTTOM_HEIGHT = 106;
const androidBottomOffset = 12;

/**
 * Calculates the heights of a page with a trade form or button at the bottom, which is `tradingHeight` high. `heightAbove`:
 * height of everything above the content. Despite its name, `headerHeight` is the height of the content between the two.
 * `headerHeightInMarketOrder` is the same for a form of the minimum height.
 */
export const useMainContainerUI = (heightAbove: number, tradingHeight?: number) => {
  const { height } = useWindowDimensions();
  const { top, bottom } = useSafeAreaInsets();
  // Space below the form. Includes `bottom`, as pages extend below the system's navigation bar on Android 14 and older. It keeps
  // its first value while the page is open, even if `bottom` changes.
  const [tradinBottomOffset] = useState(() =>
    Constants.isIos ? Constants.safeBottom : androidBottomOffset + bottom,
  );
  const statusBarHeight = Constants.isIos ? top : 0;
  const contentHeight = height - tradinBottomOffset - statusBarHeight - heightAbove;
  return {
    tradingHeight: tradingHeight || undefined,
    headerHeightInMarketOrder: contentHeight - DEFAULT_SHEET_BOTTOM_HEIGHT,
    headerHeight: tradingHeight ? contentHeight - tradingHeight : undefined,
    tradinBottomOffset,
  };
};
