import { Platform, Text } from 'react-native';
import { device } from '@/platform/device/device';
import { fontOfManufacturer, withFont } from './fontOfManufacturer';

/** Call this before rendering: replaces `Text` in React Native by a version with a suitable font. */
export const fixAndroidDeviceFontFamily = () => {
  const font = Platform.OS === 'android' ? fontOfManufacturer(device.manufacturer) : undefined;
  if (font === undefined) return;
  const value = withFont(Text, font);
  Object.defineProperty(require('react-native'), 'Text', { value, configurable: true, enumerable: true });
};
