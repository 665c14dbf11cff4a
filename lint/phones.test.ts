import { expect, test } from 'vitest';
import { refusedLines } from './refusedLines';

const fine = `[2, 1].toSorted();
new Intl.PluralRules('ar');
const read = (tap: Event, open = () => {}) => open();
new Date(2026, 0, 1);
globalThis.location?.pathname;`;
const refused = `new Intl.DisplayNames('de');
if (typeof window !== 'undefined') start();
crypto.subtle.digest('SHA-256', data);
new Intl.NumberFormat('de').formatToParts(1);
Date.parse(text);
new Date('1990/01/31');
new Date(\`\${day}T00:00\`);`;

test('what phones lack is refused, and nothing else', async () => {
  const lines = await refusedLines('phones', 'gaps', `${fine}\n${refused}`);
  const first = fine.split('\n').length + 1;
  expect(lines.toSorted((a, b) => a - b)).toEqual(refused.split('\n').map((_, index) => first + index));
});
