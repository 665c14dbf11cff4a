import type { ViewStyle } from 'react-native';
import { isKeypad } from '@/component/form/number/keypad';

const isTouched = isKeypad();

/** Milliseconds to press a handle before dragging starts, to allow scrolling. Not needed with a mouse. */
export const longPressDelay = isTouched ? 200 : 0;

/** Shows a drag cursor. */
export const handleStyle = (isTouched ? {} : { cursor: 'grab' }) as ViewStyle;
