import { Platform, Text } from 'react-native';
import { device } from '@/platform/device/device';
import { fontOfMaker, withFont } from './fontOfMaker';

/** Before the first text is drawn: every view that asks for `Text` gets the one that fits the phone. */
export const fixAndroidDeviceFontFamily = () => {
  const font = Platform.OS === 'android' ? fontOfMaker(device.manufacturer) : undefined;
  if (font === undefined) return;
  const value = withFont(Text, font);
  Object.defineProperty(require('react-native'), 'Text', { value, configurable: true, enumerable: true });
};
