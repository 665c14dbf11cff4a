import { useLayoutEffect, useRef } from 'react';

/** Milliseconds after which the user has read a new value. */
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
 * user could read, not one that appeared right before the tap. `choice`: what the user has entered, if the value depends on it.
 * After a new choice, the new value counts at once.
 */
export const useSettledValue = <Value>(
  text: string | undefined,
  value: Value,
  choice?: string,
): (() => Value) => {
  const shown = useRef<Shown<Value>>(undefined);
  /** The last value that was visible long enough to be read, before the displayed one. */
  const readBefore = useRef<Shown<Value>>(undefined);
  useLayoutEffect(() => {
    const now = performance.now();
    const last = shown.current;
    const isSame = last !== undefined && last.text === text && last.choice === choice;
    shown.current = { choice, text, value, since: isSame ? last.since : now };
    if (!last || isSame) return;
    const wasLoading = last.text === undefined;
    if (wasLoading || last.choice !== choice) {
      // The new value counts at once.
      readBefore.current = undefined;
      return;
    }
    // Ignore values that disappeared before they could be read.
    if (now - last.since >= readingTime) readBefore.current = last;
  }, [choice, text, value]);
  return () => {
    const latest = shown.current;
    const isNew = latest !== undefined && performance.now() - latest.since < readingTime;
    const settled = isNew ? (readBefore.current ?? latest) : latest;
    return settled?.value ?? value;
  };
};
