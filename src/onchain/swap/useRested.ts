import { useEffect, useState } from 'react';

/** Whether a text has stayed the same for so many milliseconds. What a page begins with has rested already. */
export const useRested = (text: string | undefined, pause: number): boolean => {
  const [rested, setRested] = useState(text);
  useEffect(() => {
    const timer = setTimeout(() => setRested(text), pause);
    return () => clearTimeout(timer);
  }, [text, pause]);
  return rested === text;
};
