import { Dimensions, PixelRatio, Platform } from 'react-native';
import { insets } from '@/platform/page/insets';
import { readLocale } from './nativeLocale';

const { width, height } = Dimensions.get('window');
const native: object & { Brand?: string; Manufacturer?: string; Model?: string } = { ...Platform.constants };
/** Apple's phones don't tell which one they are, but users look for theirs in the list of signed-in devices. */
const appleModel = () => {
  if (Platform.OS !== 'ios') return '';
  return Platform.isPad ? 'iPad' : 'iPhone';
};
const locale = readLocale();

/** What the phone says of itself. */
export const device = {
  width,
  height,
  pixelRatio: PixelRatio.get(),
  top: insets.top,
  bottom: insets.bottom,
  brand: native.Brand ?? '',
  manufacturer: native.Manufacturer ?? '',
  model: native.Model ?? appleModel(),
  /** The system's interface level on Android. */
  apiLevel: Platform.OS === 'android' ? Number(Platform.Version) : 0,
  locale,
  region: locale.match(/-([A-Z]{2})\b/)?.[1] ?? '',
  /** Asked for when it is needed: a browser's first look into its calendars would hold up the first page. */
  get timeZone() {
    return new Intl.DateTimeFormat().resolvedOptions().timeZone;
  },
};
