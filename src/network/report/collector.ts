import { maskMember } from '@/network/log/maskSecrets';
import { serverOrigin } from '@/platform/build/serverOrigin';

/** A report about user actions, performance or errors. */
interface Entry {
  /** "attribution": how the user found the app. "trace" and "span": measured durations. */
  kind: 'event' | 'attribution' | 'trace' | 'span' | 'error';
  name: string;
  data: unknown;
}

/** Milliseconds for which reports are collected before they are sent together. */
const delay = 3000;
/** Maximum number of waiting reports. Further ones are dropped until these are sent. */
const maxWaiting = 200;
let waiting: (Entry & { time: number })[] = [];
let timer: ReturnType<typeof setTimeout> | undefined;

/** Converts entries to JSON without secrets and circular references. */
const textOf = (entries: unknown): string => {
  const ancestors: unknown[] = [];
  return JSON.stringify(entries, function mask(this: unknown, name, value: unknown) {
    // `this` is the object that contains the value. Removes the objects after it: they are complete, and no ancestors.
    ancestors.length = ancestors.lastIndexOf(this) + 1;
    if (typeof value !== 'object' || value === null) return maskMember(name, value);
    if (ancestors.includes(value)) return undefined;
    const record =
      value instanceof Error ? { name: value.name, message: value.message, stack: value.stack } : value;
    ancestors.push(record);
    return record;
  });
};

/** Sends all waiting reports. Failed ones aren't repeated. */
const flush = async () => {
  timer = undefined;
  const entries = waiting;
  waiting = [];
  try {
    await fetch(`${serverOrigin()}/reportHost/entries`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: textOf(entries),
    });
  } catch {
    // Ignored: losing reports is harmless.
  }
};

/** Adds a report to the queue, which is sent every few seconds without secrets. */
export const collect = (entry: Entry) => {
  if (waiting.length < maxWaiting) waiting.push({ ...entry, time: Date.now() });
  timer ??= setTimeout(() => void flush(), delay);
};
