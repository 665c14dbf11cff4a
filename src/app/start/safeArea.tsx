import { Fragment, useEffect } from 'react';
import { Platform, View } from 'react-native';
import { SafeAreaProvider, useSafeAreaFrame, useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTheme } from '@/base/theme/styles';
import { Constants, updateSafeArea } from '@/platform/build/constants';

// The bars of the system cover the top and the bottom of the screen. What is between them is the safe area.
//
// Pages measure the covered areas, and keep them free with a padding. But on Android 15 and later, `Android15SafeArea` already
// fills the area of the navigation bar, below all pages. `PagesSafeArea` then measures only the rest of the screen, so that the
// padding at the bottom of pages is 0.
//
// Sheets and messages are above the pages. They use the heights in `Constants`, which `useUpdateSafeArea` updates.

export const PagesSafeArea = Constants.isAndroid ? SafeAreaProvider : Fragment;

/** Since Android 15, the app extends below the system's navigation bar. Fills that area. */
export const Android15SafeArea = () => {
  const { bg } = useTheme();
  const { isAndroid, os_api, androidSafeBottom } = Constants;
  if (!isAndroid || os_api < 35 || !(androidSafeBottom > 0)) return null;
  return <View style={{ width: '100%', height: androidSafeBottom, backgroundColor: bg }} />;
};

export const useUpdateSafeArea = () => {
  const { top, bottom } = useSafeAreaInsets();
  const { width, height } = useSafeAreaFrame();
  // Only the full-screen chart has landscape orientation. It measures the covered areas itself.
  const isPortrait = height > width;
  useEffect(() => {
    // The bars of browsers don't cover the app.
    if (isPortrait && Platform.OS !== 'web') updateSafeArea({ top, bottom });
  }, [isPortrait, top, bottom]);
};
