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
 * For values that update while the user reads them. If a payout changes from 100 to 90 just before the user taps "Redeem", the user
 * has agreed to 100. Returns a function to call at the tap: it returns the `value` whose `text` the user could read.
 *
 * `choice`: the user's input on which the value depends, such as an amount. The value for a new input counts at once, as the
 * previous one belongs to another input.
 */
export const useSettledValue = <Value>(
  text: string | undefined,
  value: Value,
  choice?: string,
): (() => Value) => {
  const shown = useRef<Shown<Value>>(undefined);
  /** The value before the displayed one, if it was visible long enough to be read. */
  const readBefore = useRef<Shown<Value>>(undefined);
  useLayoutEffect(() => {
    const now = performance.now();
    const last = shown.current;
    const isSame = last !== undefined && last.text === text && last.choice === choice;
    shown.current = { choice, text, value, since: isSame ? last.since : now };
    if (!last || isSame) return;
    const wasLoading = last.text === undefined;
    if (wasLoading || last.choice !== choice) {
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
