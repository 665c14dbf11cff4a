import { useLayoutEffect, useRef } from 'react';

/** Milliseconds until a new value counts as read. */
const readingTime = 1000;

interface Shown<Value> {
  choice: unknown;
  /** The displayed text; `undefined` while loading. */
  text: string | undefined;
  value: Value;
  since: number;
}

/**
 * For values that update while the user reads them. Returns a function to call at a tap: it returns the `value` whose `text` the
 * user could read, not one that appeared right before the tap. `choice`: what the user has entered, if the value depends on it. The
 * value for a new choice counts at once.
 */
export const useSettledValue = <Value>(
  text: string | undefined,
  value: Value,
  choice?: string,
): (() => Value) => {
  const shown = useRef<Shown<Value>>(undefined);
  const previous = useRef<Shown<Value>>(undefined);
  useLayoutEffect(() => {
    const now = performance.now();
    const last = shown.current;
    const isSame = last !== undefined && last.text === text && last.choice === choice;
    shown.current = { choice, text, value, since: isSame ? last.since : now };
    if (!last || isSame) return;
    // After loading, the new value counts at once.
    if (last.text === undefined || last.choice !== choice) previous.current = undefined;
    // Ignore values that disappeared before they could be read.
    else if (now - last.since >= readingTime) previous.current = last;
  }, [choice, text, value]);
  return () => {
    const latest = shown.current;
    const isNew = latest !== undefined && performance.now() - latest.since < readingTime;
    return ((isNew && previous.current) || latest)?.value ?? value;
  };
};
