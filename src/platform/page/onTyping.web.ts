import { isTyping } from './typing.web';

/** Called when the user starts typing without a focused field. A field that is focused now receives the first letter too. */
export const onTyping = (begin: () => void) => {
  const handleKey = ({ key, ctrlKey, metaKey, altKey }: KeyboardEvent) => {
    // Excludes the space bar, which presses buttons, and named keys.
    const isLetter = Array.from(key).length === 1 && key !== ' ';
    const isCommand = ctrlKey || metaKey || altKey;
    if (isLetter && !isCommand && !isTyping() && !document.querySelector('[role=dialog], [role=menu]'))
      begin();
  };
  document.addEventListener('keydown', handleKey, true);
  return () => document.removeEventListener('keydown', handleKey, true);
};
