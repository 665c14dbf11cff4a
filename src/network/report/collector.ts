import { hour, minute, second } from '@/network/clock/spans';
import { maskMember } from '@/network/log/maskSecrets';
import { serverOrigin } from '@/platform/build/serverOrigin';

/** A report about user actions, performance or errors. */
interface Entry {
  /** "attribution": how the user found the app. "trace" and "span": measured durations. */
  kind: 'event' | 'attribution' | 'trace' | 'span' | 'error';
  name: string;
  data: unknown;
}

/** Milliseconds until reports are sent, together with all others. The app may be about to close after an error. */
const delays: Record<Entry['kind'], number> = {
  error: 3 * second,
  event: minute,
  attribution: minute,
  // Each polled request is measured. An idle page only sends these if there is something else to report.
  trace: hour,
  span: minute,
};
/** Number of waiting reports that are sent at once. */
const maxWaiting = 200;
let waiting: (Entry & { time: number })[] = [];
let timer: ReturnType<typeof setTimeout> | undefined;
/** Time at which `timer` ends. */
let dueAt = Infinity;

/**
 * Maximum length of a request that can outlive its page. Browsers allow 64 kB for all of them, and a character can take 3 bytes.
 */
const maxKeepalive = 20_000;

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

/** Sends all waiting reports. Failed ones aren't repeated. Called when the app is hidden, as it may never return. */
export const sendReports = async () => {
  clearTimeout(timer);
  dueAt = Infinity;
  const entries = waiting;
  waiting = [];
  if (!entries.length) return;
  try {
    const body = textOf(entries);
    await fetch(`${serverOrigin()}/reportHost/entries`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body,
      // Browsers complete the request after the page has closed, but reject longer ones.
      keepalive: body.length < maxKeepalive,
    });
  } catch {
    // Ignored: losing reports is harmless.
  }
};

/** Adds a report to the queue, which is sent without secrets. */
export const collect = (entry: Entry) => {
  const time = Date.now();
  waiting.push({ ...entry, time });
  if (waiting.length >= maxWaiting) {
    void sendReports();
    return;
  }
  const sendAt = time + delays[entry.kind];
  if (sendAt >= dueAt) return;
  clearTimeout(timer);
  dueAt = sendAt;
  timer = setTimeout(() => void sendReports(), delays[entry.kind]);
};
