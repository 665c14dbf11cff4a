import { expect, test } from 'vitest';
import { formatText } from './formatText';

test.each([
  ['ar', '{amount} بسعر {price}', '\u200F1 BTC بسعر 2 USDT'],
  ['ar', 'بسعر {price}', 'بسعر 2 USDT'],
  ['ar', 'PnL المغلق', '\u200FPnL المغلق'],
  ['en', '{amount} at {price}', '1 BTC at 2 USDT'],
])('in %s, "%s" runs in the direction of its language', (locale, text, shown) =>
  expect(formatText(text, locale, { amount: '1 BTC', price: '2 USDT' })).toBe(shown),
);
