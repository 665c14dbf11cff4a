/*
 * Checks which coins are found in a text, and that joining the parts restores it unchanged.
 */
import { expect, test } from 'vitest';
import { splitAtMentions } from './coinMentions';

const pairs = new Map(['BTC', 'ONE'].map((coin) => [coin, coin]));

// "WBTC" and "BTC2" are matched as whole words, which the map lacks.
test.each([
  ['I buy BTC, no one else.', ['BTC']],
  ['$BTC/USDT and ONE', ['BTC', 'ONE']],
  ['WBTC, BTC2 and xBTC are others', []],
  ['', []],
])('"%s" mentions %j', (text, coins) => {
  const parts = splitAtMentions(text, pairs);
  expect(parts.flatMap(({ pair }) => pair ?? [])).toEqual(coins);
  expect(parts.map((part) => part.text).join('')).toBe(text);
});
