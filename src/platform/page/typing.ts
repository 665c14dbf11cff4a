import { Keyboard } from 'react-native';

/** Whether the keyboard is open. */
export const isTyping = () => Keyboard.isVisible();

/** Props for buttons that fill the focused field, so that the keyboard stays open. Empty on phones: only browsers need some. */
export const keepKeyboardOpen = {};

/** Props for lists of search results: scrolling them closes the keyboard. */
export const closeKeyboardOnDrag = { keyboardDismissMode: 'on-drag' } as const;
