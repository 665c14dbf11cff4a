const listeners: (() => boolean)[] = [];

const hear = ({ key, isComposing }: KeyboardEvent) => {
  if (key === 'Escape' && !isComposing) listeners.findLast((listener) => listener());
};

/** Escape is the back button of a browser. The last listener is asked first; one that returns true has dealt with it. */
export const onBackButton = (listener: () => boolean) => {
  // Before the text fields, which let no key press pass.
  if (!listeners.length) document.addEventListener('keydown', hear, true);
  listeners.push(listener);
  return () => {
    listeners.splice(listeners.lastIndexOf(listener), 1);
    if (!listeners.length) document.removeEventListener('keydown', hear, true);
  };
};
