/*
 * Checks how `latestRounds` finds running rounds, with fake fetch functions in place of `rounds`.
 * Bots are converted from raw server data, so the type and the coins in that data decide which
 * path is taken: requests by coin for a martingale, or a search through pages for copied signals.
 */
import { firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { latestRounds } from './useLatestRounds';

const roundOf = (base: string, isFinished = false) => ({
  round: '1',
  base,
  quote: 'USDT',
  time: 0,
  startTime: 0,
  isFinished,
  trades: [],
});

const martingaleOf = (data: object) => {
  const bot = convertToExchangeOrder({ hm_order_id: '1', hm_order_type: 'martingale', hm_order_data: data });
  if (!bot) throw new Error('This is no bot');
  return bot;
};

test('requests the rounds of a martingale by coin if it trades several', async () => {
  const coins = [
    { base: 'SOL', current_base_amount: '2' },
    // Without a balance, there is no running round.
    { base: 'ETH', current_base_amount: '0' },
    { base: 'DOGE', current_base_amount: '100' },
  ];
  // The first page of a coin, or of all coins: SOL is traded so often that its rounds fill that page.
  const fetchRounds = (_bot: unknown, _token?: string, coin = 'SOL') =>
    of({ records: [roundOf(coin), roundOf(coin, true)], next: '2' });
  const runningRoundsOf = async (data: object) => {
    const rounds = await firstValueFrom(latestRounds(martingaleOf(data), fetchRounds));
    return rounds.filter(({ isFinished }) => !isFinished).map(({ base }) => base);
  };
  // ETH is skipped for its amount of 0. With `is_multi: false`, the coin is passed as undefined,
  // so the default `SOL` of `fetchRounds` applies.
  expect(await runningRoundsOf({ coins, is_multi: true })).toEqual(['SOL', 'DOGE']);
  // A single request for the only coin.
  expect(await runningRoundsOf({ coins, is_multi: false })).toEqual(['SOL']);
});

test('finds an older position of copied signals behind a page with newer rounds of another coin', async () => {
  const copy = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'smart_copy',
    hm_order_data: {
      market: 'spot',
      coins: [
        { base: 'SOL', current_base_amount: '0' },
        { base: 'ETH', current_base_amount: '2' },
      ],
    },
  });
  if (!copy) throw new Error('This is no bot');
  const pages = [[roundOf('SOL', true)], [roundOf('SOL', true), roundOf('ETH')], [roundOf('ETH', true)]];
  // `next` is set on every page, so the search can't end for lack of pages.
  const fetchRounds = vi.fn((_bot: unknown, token = '0') =>
    of({ records: pages[Number(token)] ?? [], next: String(Number(token) + 1) }),
  );
  const latest = await firstValueFrom(latestRounds(copy, fetchRounds));
  expect(latest.filter(({ isFinished }) => !isFinished).map(({ base }) => base)).toEqual(['ETH']);
  // Page 0 has no round of ETH, the only coin with a balance. Page 1 has its running round, so the
  // search stops there and page 2 isn't requested.
  expect(fetchRounds).toHaveBeenCalledTimes(2);
});
