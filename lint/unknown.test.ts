/*
 * Lints accepted and refused snippets as one source, expecting reports only for the latter.
 */
import { expect, test } from 'vitest';
import { refusedLines } from './refusedLines';

test('what makes an unknown figure 0 without a word is refused, and nothing else', async () => {
  // `??` is another operator, '0' a string, and `latest` no literal.
  const fine = `const held = balances.get(coin) ?? 0;
const typed = text || '0';
const price = limit || latest;`;
  const refused = `const worth = Number(total) || 0;
const fee = (order && order.fee) || 0;`;
  // Three fine lines come first, so the refused ones are 4 and 5.
  expect(await refusedLines('unknown', 'zero', `${fine}\n${refused}`)).toEqual([4, 5]);
});
