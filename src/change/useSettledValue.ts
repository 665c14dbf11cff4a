import { useLayoutEffect, useRef } from 'react';

/** Milliseconds until a new value counts as read. */
const readingTime = 1000;

interface Shown<Value> {
  /** The displayed text; `undefined` while loading. */
  text: string | undefined;
  value: Value;
  since: number;
}

/**
 * For values that update while the user reads them: a tap refers to the value that was visible for a moment, not to one that
 * appeared right before. Returns a getter of the `value` that belongs to that `text`.
 */
export const useSettledValue = <Value>(text: string | undefined, value: Value): (() => Value) => {
  const shown = useRef<Shown<Value>>(undefined);
  const previous = useRef<Shown<Value>>(undefined);
  useLayoutEffect(() => {
    const now = performance.now();
    const last = shown.current;
    const isSame = last !== undefined && last.text === text;
    shown.current = { text, value, since: isSame ? last.since : now };
    if (!last || isSame) return;
    if (last.text === undefined) previous.current = undefined;
    // Ignore values that disappeared before they could be read.
    else if (now - last.since >= readingTime) previous.current = last;
  }, [text, value]);
  return () => {
    const latest = shown.current;
    const isNew = latest !== undefined && performance.now() - latest.since < readingTime;
    return ((isNew && previous.current) || latest)?.value ?? value;
  };
};
