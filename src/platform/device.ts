/*
 * Gathers data about the screen, system and language once, when the module is loaded, so `device`
 * doesn't follow a later change such as a resized window.
 */
import { Dimensions, PixelRatio, Platform } from 'react-native';
import { insets } from './insets';

const { width, height } = Dimensions.get('window');
/**
 * Platforms that lack one of these names get an empty text below.
 */
const native: object & { Brand?: string; Manufacturer?: string; Model?: string } = { ...Platform.constants };
/**
 * The region is cut from `locale`: "de-CH" gives "CH", "en" an empty text.
 */
const { locale, timeZone } = new Intl.DateTimeFormat().resolvedOptions();

/** What the phone says of itself. */
export const device = {
  width,
  height,
  pixelRatio: PixelRatio.get(),
  top: insets.top,
  bottom: insets.bottom,
  brand: native.Brand ?? '',
  manufacturer: native.Manufacturer ?? '',
  model: native.Model ?? '',
  /** The system's interface level on Android. */
  apiLevel: Platform.OS === 'android' ? Number(Platform.Version) : 0,
  locale,
  region: locale.match(/-([A-Z]{2})\b/)?.[1] ?? '',
  timeZone,
};
