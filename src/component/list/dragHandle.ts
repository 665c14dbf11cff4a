import type { ViewStyle } from 'react-native';
import { isKeypad } from '@/component/form/number/keypad';

// On all touch screens, numbers are typed on a keypad.
const isTouchScreen = isKeypad();

/** Milliseconds to press a handle before dragging starts, to allow scrolling. Not needed with a mouse. */
export const longPressDelay = isTouchScreen ? 200 : 0;

/** Shows a drag cursor. */
export const handleStyle = (isTouchScreen ? {} : { cursor: 'grab' }) as ViewStyle;
