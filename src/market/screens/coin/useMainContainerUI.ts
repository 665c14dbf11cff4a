import { useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Constants } from '@/platform/build/constants';

const minFormHeight = 106;
const androidBottomOffset = 12;

/**
 * Calculates how much height is left for the content of a page, such as a chart, between the header (`heightAbove`) and the trade
 * form or button at the bottom (`formHeight`, undefined or 0 until it is measured).
 */
export const useMainContainerUI = (heightAbove: number, formHeight?: number) => {
  const { height } = useWindowDimensions();
  const { top, bottom } = useSafeAreaInsets();
  // Includes `bottom`, as pages extend below the system's navigation bar on Android 14 and older. Read once, so that the layout
  // doesn't move while the page is open.
  const [spaceBelowForm] = useState(() =>
    Constants.isIos ? Constants.safeBottom : androidBottomOffset + bottom,
  );
  const statusBarHeight = Constants.isIos ? top : 0;
  const contentAndFormHeight = height - spaceBelowForm - statusBarHeight - heightAbove;
  const contentHeight = formHeight ? contentAndFormHeight - formHeight : undefined;
  const maxContentHeight = contentAndFormHeight - minFormHeight;
  // The names on the left are this hook's fixed interface. Those on the right say what the values are.
  return {
    tradingHeight: formHeight || undefined,
    headerHeight: contentHeight,
    headerHeightInMarketOrder: maxContentHeight,
    tradinBottomOffset: spaceBelowForm,
  };
};
