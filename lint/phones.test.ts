import { expect, test } from 'vitest';
import { reportedLines } from './reportedLines';

/** Polyfilled features, browser names as types or locals, dates from numbers, and browser features behind `globalThis`. */
const supported = `[2, 1].toSorted();
new Intl.PluralRules('ar');
const read = (tap: Event, open = () => {}) => open();
new Date(2026, 0, 1);
globalThis.location?.pathname;`;
/** Each line uses another feature that phones lack. */
const unsupported = `new Intl.DisplayNames('de');
if (typeof window !== 'undefined') start();
crypto.subtle.digest('SHA-256', data);
new Intl.NumberFormat('de').formatToParts(1);
Date.parse(text);
new Date('1990/01/31');
new Date(\`\${day}T00:00\`);`;

test('reports only features that phones lack', async () => {
  const lines = await reportedLines('phones', 'unsupported', `${supported}\n${unsupported}`);
  const first = supported.split('\n').length + 1;
  expect(lines.toSorted((a, b) => a - b)).toEqual(unsupported.split('\n').map((_, index) => first + index));
});
