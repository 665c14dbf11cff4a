import { useLayoutEffect, useRef } from 'react';

/** Milliseconds that it takes to read a figure anew. */
const glance = 1000;

interface Shown<Value> {
  /** What the user reads; nothing while it isn't known. */
  text: string | undefined;
  value: Value;
  since: number;
}

/**
 * For figures that renew themselves while their user reads: a press is meant for the one that has stood for a moment, not for
 * one that came right under the finger. Gives the `value` that belongs to the `text` that was meant.
 */
export const useSettledValue = <Value>(text: string | undefined, value: Value): (() => Value) => {
  const shown = useRef<Shown<Value>>(undefined);
  const before = useRef<Shown<Value>>(undefined);
  useLayoutEffect(() => {
    const now = performance.now();
    const last = shown.current;
    const isSame = last !== undefined && last.text === text;
    shown.current = { text, value, since: isSame ? last.since : now };
    if (!last || isSame) return;
    if (last.text === undefined) before.current = undefined;
    // What has passed by too quickly was never read.
    else if (now - last.since >= glance) before.current = last;
  }, [text, value]);
  return () => {
    const latest = shown.current;
    const isNew = latest !== undefined && performance.now() - latest.since < glance;
    return ((isNew && before.current) || latest)?.value ?? value;
  };
};
