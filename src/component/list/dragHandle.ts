import type { ViewStyle } from 'react-native';
import { isKeypad } from '@/component/form/number/keypad';

const isTouched = isKeypad();

/** Milliseconds that a finger rests on a handle before it drags, not to take the place of a scroll. A mouse needn't wait. */
export const dragDelay = isTouched ? 200 : 0;

/** Shows the hand of a mouse that this can be dragged. */
export const handleStyle = (isTouched ? {} : { cursor: 'grab' }) as ViewStyle;
