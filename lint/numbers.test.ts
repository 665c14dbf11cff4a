/*
 * Runs the rule through the linter and compares the lines it reports.
 */
import { expect, test } from 'vitest';
import { reportedLines } from './reportedLines';

test('reports only fallbacks that turn NaN into 0', async () => {
  const valid = `const held = balances.get(coin) ?? 0;
const typed = text || '0';
const price = limit || latest;`;
  // In the second line only the outer `||` counts; `&&` is another operator.
  const invalid = `const worth = Number(total) || 0;
const fee = (order && order.fee) || 0;`;
  // The first three lines are valid.
  expect(await reportedLines('numbers', 'zero-fallback', `${valid}\n${invalid}`)).toEqual([4, 5]);
});
