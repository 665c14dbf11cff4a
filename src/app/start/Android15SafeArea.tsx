import { View } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { Constants } from '@/platform/build/constants';

/** From Android 15 on the app reaches under the system's bar: this fills the place there. */
export const Android15SafeArea = () => {
  const { bg } = useTheme();
  const { isAndroid, os_api, androidSafeBottom } = Constants;
  if (!isAndroid || os_api < 35 || !(androidSafeBottom > 0)) return null;
  return <View style={{ width: '100%', height: androidSafeBottom, backgroundColor: bg }} />;
};
