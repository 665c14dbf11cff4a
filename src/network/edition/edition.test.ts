/*
 * Checks what depends on the edition, namely its name, the hidden coins and the replaced texts,
 * and also enum values, app links and random ids. Tests switch the edition by assigning
 * `Constants.isDunra`, which the code reads at each call.
 */
import { afterEach, expect, test } from 'vitest';
import { Constants } from '@/platform/build/constants';
import { random32String } from '@/platform/proof/random';
import { buildVelkorLink } from './buildVelkorLink';
import { DunraUtils } from './DunraUtils';
import { AccountTradeType, createUserAgent, ExchangeSymbolType, getProductType, isVelkor } from './edition';

// The flag outlives a test. Without this reset, the next test would start in the sister edition,
// and its first expectation would fail.
afterEach(() => {
  Constants.isDunra = false;
});

test('returns the name of the edition', () => {
  expect([getProductType(), isVelkor()]).toEqual(['velkor', true]);
  Constants.isDunra = true;
  expect([getProductType(), isVelkor()]).toEqual(['dunra', false]);
  expect(createUserAgent()).toBe('dunra/1 (web)');
});

test('the sister edition hides some coins, and replaces the name', () => {
  // Names of leveraged tokens end with one digit and a letter, such as "3L" or "2s".
  const coins = ['xmr', 'DASH3L', 'ZEC2s', 'XMRX', 'DASH10L', 'BTC'];
  const forbidden = () => coins.filter(DunraUtils.isDunraForbidCoin);
  expect([forbidden(), DunraUtils.replaceVelkorWithDunra('VELKOR')]).toEqual([[], 'VELKOR']);
  Constants.isDunra = true;
  // XMRX has no digit before its letter and DASH10L has two digits, so neither matches the whole
  // pattern.
  expect(forbidden()).toEqual(['xmr', 'DASH3L', 'ZEC2s']);
  // One forbidden side is enough, here the quote.
  expect(DunraUtils.isDunraForbidSymbol({ baseDisplay: 'BTC', quoteDisplay: 'XVG' })).toBe(true);
  expect(DunraUtils.replaceVelkorWithDunra('VELKOR 韦科')).toBe('Dunra 顿拉');
});

test('enum values equal the names that servers use', () => {
  expect([AccountTradeType.trader, ExchangeSymbolType.cm_swap_binance]).toEqual([
    'trader',
    'cm_swap_binance',
  ]);
});

test('a link contains its page and parameters, escaped', () => {
  const link = new URL(
    buildVelkorLink({
      origin: 'https://link.velkor.test/open',
      url: 'https://velkor.test/red-packet?a=1&b=2',
      page: 'RedPacket',
      params: { code: 'a&b' },
      referral: undefined,
    }),
  );
  // Parsing reverses the escaping, so an "&" inside a value hasn't split it. The undefined
  // `referral` is left out, and `origin` is the base of the link, not a parameter.
  expect(Object.fromEntries(link.searchParams)).toEqual({
    url: 'https://velkor.test/red-packet?a=1&b=2',
    page: 'RedPacket',
    params: '{"code":"a&b"}',
  });
});

test('random ids differ', () => {
  expect(random32String()).toMatch(/^[\da-f]{32}$/);
  expect(random32String()).not.toBe(random32String());
});
