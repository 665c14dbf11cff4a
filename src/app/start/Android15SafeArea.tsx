import { View } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { Constants } from '@/platform/build/constants';

/** Since Android 15, the app extends below the system's navigation bar. Fills that area. */
export const Android15SafeArea = () => {
  const { bg } = useTheme();
  const { isAndroid, os_api, androidSafeBottom } = Constants;
  if (!isAndroid || os_api < 35 || !(androidSafeBottom > 0)) return null;
  return <View style={{ width: '100%', height: androidSafeBottom, backgroundColor: bg }} />;
};
