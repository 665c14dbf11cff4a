import { useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Constants } from '@/platform/build/constants';

/** The smallest height of what stands at the bottom of a page on which one can trade. */
const DEFAULT_SHEET_BOTTOM_HEIGHT = 106;
const otherBottomOffset = 12;

/** How a page on which one can trade shares out its height, below what stands above its content. */
export const useMainContainerUI = (heightAbove: number, tradingHeight?: number) => {
  const { height } = useWindowDimensions();
  const { top, bottom } = useSafeAreaInsets();
  // Up to Android 14, no strip keeps pages above the system's bar.
  const [tradinBottomOffset] = useState(() =>
    Constants.isIos ? Constants.safeBottom : otherBottomOffset + bottom,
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
