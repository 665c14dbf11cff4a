import { isTyping } from './typing.web';

/** Hears that somebody begins to type where no field has the focus: one that gets it now takes the first letter, too. */
export const onTyping = (begin: () => void) => {
  const hearKey = ({ key, ctrlKey, metaKey, altKey }: KeyboardEvent) => {
    // The space bar presses buttons, and other keys have names.
    const isLetter = Array.from(key).length === 1 && key !== ' ';
    const isCommand = ctrlKey || metaKey || altKey;
    if (isLetter && !isCommand && !isTyping() && !document.querySelector('[role=dialog], [role=menu]'))
      begin();
  };
  document.addEventListener('keydown', hearKey, true);
  return () => document.removeEventListener('keydown', hearKey, true);
};
