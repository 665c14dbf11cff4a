const listeners: (() => boolean)[] = [];

const hear = ({ key, defaultPrevented }: KeyboardEvent) => {
  if (key === 'Escape' && !defaultPrevented) listeners.findLast((listener) => listener());
};

/** Escape is the back button of a browser. The last listener is asked first; one that returns true has dealt with it. */
export const onBackButton = (listener: () => boolean) => {
  if (!listeners.length) document.addEventListener('keydown', hear);
  listeners.push(listener);
  return () => {
    listeners.splice(listeners.lastIndexOf(listener), 1);
    if (!listeners.length) document.removeEventListener('keydown', hear);
  };
};
