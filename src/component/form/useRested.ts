import { useEffect, useState } from 'react';

/** What is being typed, once it has stayed the same for so many milliseconds. What a page begins with has rested already. */
export const useRested = <Text extends string | undefined>(text: Text, pause = 300): Text => {
  const [rested, setRested] = useState(text);
  useEffect(() => {
    const timer = setTimeout(() => setRested(text), pause);
    return () => clearTimeout(timer);
  }, [text, pause]);
  return rested;
};
