import { toText } from '@/network/values';
import { maskSecrets } from './maskSecrets';

type Level = 'd' | 'i' | 'w' | 'e';

interface LogLine {
  time: number;
  level: Level;
  tag: string;
  text: string;
}

const maxLines = 2000;
const lines: LogLine[] = [];
const outputs = { d: console.debug, i: console.info, w: console.warn, e: console.error };

const textOf = (value: unknown): string => {
  if (typeof value === 'string') return value;
  return value instanceof Error ? `${value.name}: ${value.message}` : toText(value);
};

const write =
  (level: Level) =>
  (tag: string, ...values: unknown[]) => {
    const text = maskSecrets(values.map(textOf).join(' '));
    lines.push({ time: Date.now(), level, tag, text });
    if (lines.length > maxLines) lines.splice(0, lines.length - maxLines);
    // Debug lines are only shown on the developer page.
    if (__DEV__ && level !== 'd') outputs[level](tag, text);
  };

/** Keeps the last lines in memory for the developer page. Secrets are masked. */
export const Log = { d: write('d'), i: write('i'), w: write('w'), e: write('e'), lines: () => [...lines] };
