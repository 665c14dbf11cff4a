import { expect, test } from 'vitest';
import { $num } from '@/base/texts/numbers';
import { gain } from '@/bot/card/figureTexts';
import { readableGain, readableMoney } from './readableMoney';

test.each([
  // A fee never reads a cent lower than what was paid.
  ['12.34567891', 'USDT', '12.35'],
  ['-12.345', 'USDT', '-12.35'],
  ['0.5', 'USDT', '0.50'],
  [0.1 + 0.2, 'USDT', '0.30'],
  ['0.000123456', 'USDT', '0.0001235'],
  ['0.123456789', 'BTC', '0.12345679'],
  ['NaN', 'USDT', '--'],
])('%s %s reads %s', (amount, coin, text) => {
  expect($num(amount, readableMoney(amount, coin))).toBe(text);
});

test.each([
  [8.6 - 0.3, 'USDT', '+8.30'],
  [12.349, 'USDT', '+12.34'],
  [-12.341, 'USDT', '-12.35'],
  [0.3 - 0.2 - 0.1, 'USDT', '0.00'],
  [0.123456789, 'BTC', '+0.12345678'],
])('a gain of %d %s reads %s, as on the card of its bot', (amount, coin, text) => {
  expect(readableGain($num, amount, coin)).toBe(text);
  expect(gain('', amount, coin).value).toBe(text);
});

test('a small gain keeps the digits that tell it from nothing', () => {
  expect(readableGain($num, 0.7 - 0.6, 'USDT')).toBe('+0.10');
  expect(readableGain($num, 0.000123456, 'USDT')).toBe('+0.0001234');
});
