import { useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Constants } from '@/platform/build/constants';

/** Minimum height of the trade form at the bottom of a page. */
const DEFAULT_SHEET_BOTTOM_HEIGHT = 106;
const androidBottomOffset = 12;

/**
 * Calculates how much height is left for the content of a page, such as a chart, between the header (`heightAbove`) and the trade
 * form or button at the bottom (`tradingHeight`, undefined until it is measured).
 */
export const useMainContainerUI = (heightAbove: number, tradingHeight?: number) => {
  const { height } = useWindowDimensions();
  const { top, bottom } = useSafeAreaInsets();
  // Includes `bottom`, as pages extend below the system's navigation bar on Android 14 and older. It keeps its first value while
  // the page is open, even if `bottom` changes.
  const [spaceBelowForm] = useState(() =>
    Constants.isIos ? Constants.safeBottom : androidBottomOffset + bottom,
  );
  const statusBarHeight = Constants.isIos ? top : 0;
  const contentAndFormHeight = height - spaceBelowForm - statusBarHeight - heightAbove;
  return {
    tradingHeight: tradingHeight || undefined,
    /** `headerHeight` if the form has its minimum height. */
    headerHeightInMarketOrder: contentAndFormHeight - DEFAULT_SHEET_BOTTOM_HEIGHT,
    /** Despite its name, the height of the content. */
    headerHeight: tradingHeight ? contentAndFormHeight - tradingHeight : undefined,
    tradinBottomOffset: spaceBelowForm,
  };
};
