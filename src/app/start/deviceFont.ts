import { Platform, Text } from 'react-native';
import { device } from '@/platform/device/device';
import { fontOfManufacturer, withFont } from './fontOfManufacturer';

/**
 * The default fonts of some Android phones cut off bold texts. On these phones, replaces `Text` in React Native by a version with
 * another font. Call this before rendering.
 */
export const fixAndroidDeviceFontFamily = () => {
  const font = Platform.OS === 'android' ? fontOfManufacturer(device.manufacturer) : undefined;
  if (font === undefined) return;
  const value = withFont(Text, font);
  Object.defineProperty(require('react-native'), 'Text', { value, configurable: true, enumerable: true });
};
