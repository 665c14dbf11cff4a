/** Browsers don't report the on-screen keyboard, so checks for a focused text field. */
export const isTyping = () => document.activeElement?.matches('input, textarea') === true;

/** Props for buttons that fill the focused field: pressing them doesn't take the focus from it, so the keyboard stays open. */
export const keepKeyboardOpen = {
  onMouseDown: (event: { preventDefault: () => void }) => event.preventDefault(),
};
