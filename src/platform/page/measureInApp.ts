import type { View } from 'react-native';
import { appOffsetLeft } from './appWidth';

/**
 * Measures a view's position within the app, which is centred on wide screens. Not `measureInWindow`, which excludes the status
 * bar on Android.
 */
export const measureInApp = (view: View | null, onMeasured: Parameters<View['measureInWindow']>[0]) =>
  view?.measure((_x, _y, width, height, left, top) => onMeasured(left - appOffsetLeft(), top, width, height));
