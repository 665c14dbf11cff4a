import { useEffect, useState } from 'react';

/** Returns the text after it has been unchanged for the given milliseconds. The initial text is returned immediately. */
export const useDebounced = <Text extends string | undefined>(text: Text, delay = 300): Text => {
  const [debounced, setDebounced] = useState(text);
  useEffect(() => {
    const timer = setTimeout(() => setDebounced(text), delay);
    return () => clearTimeout(timer);
  }, [text, delay]);
  return debounced;
};
