import { maskMember } from '@/network/log/maskSecrets';
import { serverOrigin } from '@/platform/build/serverOrigin';

/** What the app tells of itself: what users do, how long things take, and what went wrong. */
interface Entry {
  kind: 'event' | 'attribution' | 'trace' | 'span' | 'error';
  name: string;
  data: unknown;
}

const delay = 3000;
const most = 200;
let waiting: (Entry & { time: number })[] = [];
let timer: ReturnType<typeof setTimeout> | undefined;

/** JSON without secrets, of anything. */
const textOf = (entries: unknown): string => {
  const around: unknown[] = [];
  return JSON.stringify(entries, function mask(this: unknown, name, value: unknown) {
    // `around` lists the records around this value, the innermost last: that is `this`. Those behind it are done.
    around.length = around.lastIndexOf(this) + 1;
    if (value instanceof Error) return { name: value.name, message: value.message, stack: value.stack };
    if (typeof value !== 'object' || value === null) return maskMember(name, value);
    if (around.includes(value)) return undefined;
    around.push(value);
    return value;
  });
};

/** Sends what waits. Reports are worth no second try, and never trouble the app. */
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
    // The reports are lost, and nothing else.
  }
};

/** Hands a report over. Reports travel together, a few seconds later, without secrets. */
export const collect = (entry: Entry) => {
  if (waiting.length < most) waiting.push({ ...entry, time: Date.now() });
  timer ??= setTimeout(() => void flush(), delay);
};
