/*
 * Checks when two descriptions of a pair count as the same one. Spot pairs are told apart by their
 * quote and by belonging to the meme coin market, perpetuals by their margin.
 */
import { expect, test } from 'vitest';
import { GridFuturesMode } from './GridFuturesMode';
import { SymbolUtils } from './SymbolUtils';

/**
 * The samples share this base and quote, so a differing result comes from the one property that a
 * row changes.
 */
const spot = { base: 'BTC', quote: 'USDT' };
const meme = { ...spot, tags: ['snarlow'] };
// The tag of a topic of the meme coin market. Its pairs can lack the tag "snarlow".
const memeOfTopic = { ...spot, tags: ['snarlow_topic_vortan'] };
const coinMargined = { ...spot, options: { futuresMode: GridFuturesMode.coin_m } };
const dollarMargined = { ...spot, options: { futuresMode: GridFuturesMode.normal } };

test.each([
  ['a spot pair is the same with another tag', spot, { ...spot, tags: ['ai'] }, true],
  ['a spot pair differs with another quote', spot, { ...spot, quote: 'USDC' }, false],
  ['a spot pair differs from one of the meme coin market', spot, memeOfTopic, false],
  ['both tags mark pairs of the meme coin market', memeOfTopic, meme, true],
  ['perpetuals differ by their margin', coinMargined, dollarMargined, false],
  [
    'a coin-margined perpetual is the same with any tag',
    coinMargined,
    { ...coinMargined, tags: ['snarlow'] },
    true,
  ],
])('%s', (_, a, b, isSame) => {
  expect(SymbolUtils.isSameSymbolInfo(a, b)).toBe(isSame);
  // The result must not depend on which argument carries the tag or the margin.
  expect(SymbolUtils.isSameSymbolInfo(b, a)).toBe(isSame);
});
