import { useLayoutEffect, useRef } from 'react';

/** Milliseconds after which the user has read a new value. */
const readingTime = 1000;

interface Options {
  /** Text or texts in which the user reads the value. `undefined` while loading. */
  displayedText: string | undefined;
  /**
   * The user's input on which the value depends, such as an amount. The value for a new input counts at once, as the previous one
   * belongs to another input.
   */
  userInput?: string;
}

interface Shown<Value> extends Options {
  value: Value;
  since: number;
}

/**
 * For values that update while the user reads them. If a payout changes from 100 to 90 just before the user taps "Redeem", the user
 * has agreed to 100. Returns a function to call at the tap: it returns the `value` whose `displayedText` the user could read.
 */
export const useSettledValue = <Value>(
  value: Value,
  { displayedText, userInput }: Options,
): (() => Value) => {
  const shown = useRef<Shown<Value>>(undefined);
  /** The value before the displayed one, if it was visible long enough to be read. */
  const readBefore = useRef<Shown<Value>>(undefined);
  useLayoutEffect(() => {
    const now = performance.now();
    const last = shown.current;
    const isSame = last !== undefined && last.displayedText === displayedText && last.userInput === userInput;
    shown.current = { userInput, displayedText, value, since: isSame ? last.since : now };
    if (!last || isSame) return;
    const wasLoading = last.displayedText === undefined;
    if (wasLoading || last.userInput !== userInput) {
      readBefore.current = undefined;
      return;
    }
    // Ignore values that disappeared before they could be read.
    if (now - last.since >= readingTime) readBefore.current = last;
  }, [userInput, displayedText, value]);
  return () => {
    const latest = shown.current;
    const isNew = latest !== undefined && performance.now() - latest.since < readingTime;
    const settled = isNew ? (readBefore.current ?? latest) : latest;
    return settled?.value ?? value;
  };
};

/** Like `useSettledValue`, for a text that is itself the value, such as an amount. */
export const useSettledText = <Text extends string | undefined>(
  text: Text,
  userInput?: string,
): (() => Text) => useSettledValue(text, { displayedText: text, userInput });
