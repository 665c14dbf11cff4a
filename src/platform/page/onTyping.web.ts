import { isTyping } from './typing.web';

/**
 * Calls `begin` when the user starts typing without a focused field. If `begin` focuses one, it also receives the first letter.
 * Returns a function that stops this.
 */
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
