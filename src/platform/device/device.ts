import { Dimensions, PixelRatio, Platform } from 'react-native';
import { insets } from '@/platform/page/insets';
import { readLocale } from './nativeLocale';

const { width, height } = Dimensions.get('window');
const native: object & { Brand?: string; Manufacturer?: string; Model?: string } = { ...Platform.constants };
/** Apple devices don't report their model, but the list of signed-in devices needs a name. */
const appleModel = () => {
  if (Platform.OS !== 'ios') return '';
  return Platform.isPad ? 'iPad' : 'iPhone';
};
const locale = readLocale();

/** Data about the device. */
export const device = {
  /** Size of the window when the app was started. */
  width,
  height,
  pixelRatio: PixelRatio.get(),
  top: insets.top,
  bottom: insets.bottom,
  brand: native.Brand ?? '',
  manufacturer: native.Manufacturer ?? '',
  model: native.Model ?? appleModel(),
  /** API level on Android, else 0. */
  apiLevel: Platform.OS === 'android' ? Number(Platform.Version) : 0,
  locale,
  region: locale.match(/-([A-Z]{2})\b/)?.[1] ?? '',
  /** Evaluated on demand, as the first date format is slow to create in browsers. */
  get timeZone() {
    return new Intl.DateTimeFormat().resolvedOptions().timeZone;
  },
};
