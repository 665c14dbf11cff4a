/** A browser tells nothing of a keyboard on the glass, and a real one is never hidden: a field has the focus. */
export const isTyping = () => document.activeElement?.matches('input, textarea') === true;

export const keepsTyping = { onMouseDown: (event: { preventDefault: () => void }) => event.preventDefault() };
