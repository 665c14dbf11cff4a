import { useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Constants } from '@/platform/build/constants';

const marketOrderFormHeight = 106;
const androidBottomOffset = 12;

/**
 * Divides a page below its navigation bar into a header, such as a chart, and the trade form or button at the bottom. `formHeight`
 * is undefined or 0 until the form is measured.
 */
export const useMainContainerUI = (navigationBarHeight: number, formHeight?: number) => {
  const { height } = useWindowDimensions();
  const { top, bottom } = useSafeAreaInsets();
  // Includes `bottom`, as pages extend below the system's navigation bar on Android 14 and older. Read once, so that the layout
  // doesn't move while the page is open.
  const [spaceBelowForm] = useState(() =>
    Constants.isIos ? Constants.safeBottom : androidBottomOffset + bottom,
  );
  const statusBarHeight = Constants.isIos ? top : 0;
  const headerAndFormHeight = height - spaceBelowForm - statusBarHeight - navigationBarHeight;
  return {
    tradingHeight: formHeight || undefined,
    headerHeight: formHeight ? headerAndFormHeight - formHeight : undefined,
    headerHeightInMarketOrder: headerAndFormHeight - marketOrderFormHeight,
    tradinBottomOffset: spaceBelowForm,
  };
};
