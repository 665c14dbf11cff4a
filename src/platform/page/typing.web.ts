import { Keyboard } from 'react-native';

/** Browsers don't report the on-screen keyboard, so checks for a focused text field. */
export const isTyping = () => document.activeElement?.matches('input, textarea') === true;

/** Props for buttons that fill the focused field: pressing them doesn't take the focus from it, so the keyboard stays open. */
export const keepKeyboardOpen = {
  onMouseDown: (event: { preventDefault: () => void }) => event.preventDefault(),
};

/**
 * Props for lists of search results: scrolling them closes the keyboard. `keyboardDismissMode` would also do so when the list itself
 * returns to its top, while the user is typing.
 */
export const closeKeyboardOnDrag = { onTouchMove: Keyboard.dismiss };
