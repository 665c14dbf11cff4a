/*
 * Checks how the traded coin is taken from a pair's key, how tags classify a pair and select its
 * rules, and when a market counts as closed. The tests call the helpers directly with literal
 * keys, tags and times. They share only `weeks`, which nothing here changes, so they can run in
 * any order.
 */
import { expect, test } from 'vitest';
import { TimeConverter } from '@/market/spare/tradeTime';
import { getSymbolShortNameCoin } from './getSymbolShortNameCoin';
import { MarketMenuNS } from './MarketMenuNS';
import { RWAUtils, USStocksTokenUtils } from './tagPredicates';
import { TRADE_TIME_CONFIG_7X24_UTC_MINUS_5 } from './tradeTimeRule';

// The dollar coin of a pair is never the traded one, even if it comes first.
test.each([
  ['BTC.PERP/USDT', 'BTC'],
  ['AAPLX/USDT', 'AAPLX'],
  ['USDT.PERP/AAPLX', 'AAPLX'],
  ['USDC/ETH', 'ETH'],
  ['USD1.PERP/', ''],
  [undefined, ''],
])('the traded coin of %s is "%s"', (key, coin) => expect(getSymbolShortNameCoin(key)).toBe(coin));

test.each([
  // The general tag isn't enough: only the tags of the kinds below count.
  ['sys_rwa', false],
  ['goldcoin', true],
  ['stablecoin', true],
  ['rwa_oil', true],
  // The legacy tag of US stock tokens.
  ['snarlow_topic_ai', true],
  ['us_token_contract', true],
  ['us_token_spot', true],
])('the tag %s marks a real-world asset: %s', (tag, isRWA) => {
  // With `top` in front, a check that looked only at the first tag would fail the rows that expect
  // true.
  expect(RWAUtils.isRWA({ tags: ['top', tag] })).toBe(isRWA);
});

test('distinguishes stock tokens for spot and futures trading by their tags', () => {
  const { isUSStocksTokenFuture, isUSStocksTokenLegacy, isUSStocksTokenSpot } = USStocksTokenUtils;
  // The last pair has no `tags` at all and must give false for each kind instead of throwing.
  const results = [{ tags: ['us_token_spot'] }, { tags: ['us_token_contract'] }, {}].map((symbol) =>
    [isUSStocksTokenSpot, isUSStocksTokenFuture, isUSStocksTokenLegacy].map((isKind) => isKind(symbol)),
  );
  expect(results).toEqual([
    [true, false, false],
    [false, true, false],
    [false, false, false],
  ]);
});

/** Trading hours. The market is closed on all other days. */
const weeks = {
  fri: { trade: [{ start: '09:30', end: '16:00' }] },
  sat: { trade: [{ start: '20:00', end: '24:00' }] },
};
test.each([
  // 4 December 2026 is a Friday.
  ['2026-12-04T09:29-05:00', false, true],
  ['2026-12-04T09:30-05:00', false, false],
  ['2026-12-04T15:59:59-05:00', false, false],
  ['2026-12-04T16:00-05:00', false, true],
  ['2026-12-04T23:59-05:00', false, true],
  ['2026-12-05T00:00-05:00', true, true],
  ['2026-12-05T23:59-05:00', true, false],
  ['2026-12-06T12:00-05:00', true, true],
  ['2026-12-07T00:00-05:00', false, true],
])('%s: weekend %s, market closed %s', (text, isWeekend, isClosed) => {
  // Each text carries its own offset, so the result doesn't depend on the time zone of the
  // machine.
  const time = Date.parse(text);
  expect(TimeConverter.outsideOfGMTMinus5WeekDays(time)).toBe(isWeekend);
  // A session includes its start but not its end: 09:30 and 15:59:59 are open, 16:00 is closed.
  // This is independent of the weekend: Saturday 23:59 is on a weekend, yet within the session
  // from 20:00 to 24:00.
  expect(TimeConverter.outsideOfGMTMinus5ParticularTime({ weeks }, time)).toBe(isClosed);
  // This market never closes.
  expect(TimeConverter.outsideOfGMTMinus5ParticularTime(TRADE_TIME_CONFIG_7X24_UTC_MINUS_5, time)).toBe(
    false,
  );
});

test('filters pairs by the tags of a menu entry, and uses the first rule that defines a field', () => {
  const symbols = [{ tags: ['a', 'b'] }, { tags: ['b'] }, {}];
  expect(MarketMenuNS.filterSymbolsByMarketTags(symbols, ['a'])).toEqual([symbols[0]]);

  // `spot_lite_reject` excludes pairs from one-click trading.
  const rules = {
    a: { display_i18n_key: 'label_a', spot_lite_reject: '1' },
    b: { display_i18n_key: 'label_b', non_trading_i18n_key: 'closed_b', trade_time: { tz: 'UTC-5', weeks } },
  };
  // The order of the pair's tags decides, not that of `rules`: `x` has no rule and is skipped,
  // then `b` wins over `a`.
  expect(MarketMenuNS.getSymbolTagDisplayi18nKey(['x', 'b', 'a'], rules)).toBe('label_b');
  // `a` comes first but lacks this field, so the search goes on to `b`.
  expect(MarketMenuNS.getSymbolNonTradingDisplayi18nKey(['a', 'b'], rules)).toBe('closed_b');
  expect(MarketMenuNS.getTradeTimeRule(['b'], rules)).toBe(rules.b.trade_time);
  expect(MarketMenuNS.getSpotLiteRejectFlag(['b'], rules)).toBeUndefined();
  expect(MarketMenuNS.getSpotLiteRejectFlag(['a'], rules)).toBe('1');
  expect(MarketMenuNS.getTradeTimeRule(undefined, undefined)).toBeUndefined();
});
