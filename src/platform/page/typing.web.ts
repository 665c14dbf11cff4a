/** Browsers don't report the on-screen keyboard, so checks for a focused text field. */
export const isTyping = () => document.activeElement?.matches('input, textarea') === true;

export const keepKeyboardOpen = {
  onMouseDown: (event: { preventDefault: () => void }) => event.preventDefault(),
};
