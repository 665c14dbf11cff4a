import { afterEach, expect, test } from 'vitest';
import { Constants } from '@/platform/constants';
import { random32String } from '@/platform/random';
import { buildVelkorLink } from './buildVelkorLink';
import {
  AccountTradeType,
  createUserAgent,
  ExchangeSymbolType,
  getProductType,
  isVelkor,
  USD_COINS,
} from './edition';

afterEach(() => {
  Constants.isDunra = false;
});

test('the edition names itself to the servers', () => {
  expect([getProductType(), isVelkor()]).toEqual(['velkor', true]);
  Constants.isDunra = true;
  expect([getProductType(), isVelkor()]).toEqual(['dunra', false]);
  expect(createUserAgent()).toBe('dunra/1 (web)');
});

test('the words of the servers', () => {
  expect([AccountTradeType.trader, ExchangeSymbolType.cm_swap_binance]).toEqual([
    'trader',
    'cm_swap_binance',
  ]);
  expect(USD_COINS).toContain('USDC');
});

test('a link carries all that leads to the page, safely written', () => {
  const link = new URL(
    buildVelkorLink({
      origin: 'https://link.velkor.test/open',
      url: 'https://velkor.test/red-packet?a=1&b=2',
      page: 'RedPacket',
      params: { code: 'a&b' },
      referral: undefined,
    }),
  );
  expect(Object.fromEntries(link.searchParams)).toEqual({
    url: 'https://velkor.test/red-packet?a=1&b=2',
    page: 'RedPacket',
    params: '{"code":"a&b"}',
  });
});

test('random names differ', () => {
  expect(random32String()).toMatch(/^[\da-f]{32}$/);
  expect(random32String()).not.toBe(random32String());
});
