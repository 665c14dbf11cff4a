/*
 * Hides the on-screen keyboard, and does nothing while none is visible.
 */
import { Keyboard } from 'react-native';

export const keyboardDismiss = () => {
  if (Keyboard.isVisible()) Keyboard.dismiss();
};
