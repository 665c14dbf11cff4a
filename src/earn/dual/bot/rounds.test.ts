import { expect, test } from 'vitest';
import type { DualTrade } from './autoRequests';
import { roundsOf } from './rounds';

const trade = (type: DualTrade['type'], time: number, coin = 'USDT'): DualTrade => ({
  type,
  coin,
  amount: '1',
  time,
});

// Trades and rounds are listed newest first. `close` and `redeem` both end a round. Rounds are given as number, start and end.
test.each<[string, DualTrade[], unknown]>([
  ['no trades', [], []],
  [
    'a completed round and a running one',
    [trade('open', 3, 'BTC'), trade('close', 2, 'BTC'), trade('open', 1)],
    [
      [2, 3, undefined],
      [1, 1, 2],
    ],
  ],
  [
    'a transfer between two rounds',
    [trade('redeem', 5), trade('open', 4), trade('transfer_in', 3), trade('close', 2), trade('open', 1)],
    [
      [2, 4, 5],
      [1, 1, 2],
    ],
  ],
  ['an end without a start', [trade('close', 1)], []],
])('groups trades into rounds: %s', (_, trades, rounds) => {
  expect(roundsOf(trades).map(({ number, start, end }) => [number, start.time, end?.time])).toEqual(rounds);
});
