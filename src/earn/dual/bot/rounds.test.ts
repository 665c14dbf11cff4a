import { expect, test } from 'vitest';
import type { DualTrade } from './autoRequests';
import { roundsOf } from './rounds';

const trade = (type: DualTrade['type'], time: number, coin = 'USDT'): DualTrade => ({
  type,
  coin,
  amount: '1',
  time,
});

test.each<[string, DualTrade[], unknown]>([
  ['nothing yet', [], []],
  [
    'one that has ended, and one that runs',
    [trade('open', 3, 'BTC'), trade('close', 2, 'BTC'), trade('open', 1)],
    [
      [2, 3, undefined],
      [1, 1, 2],
    ],
  ],
  [
    'money that has joined between two',
    [trade('redeem', 5), trade('open', 4), trade('transfer_in', 3), trade('close', 2), trade('open', 1)],
    [
      [2, 4, 5],
      [1, 1, 2],
    ],
  ],
  ['an end whose beginning is not told', [trade('close', 1)], []],
])('rounds of a bot: %s', (_, trades, rounds) => {
  expect(roundsOf(trades).map(({ number, start, end }) => [number, start.time, end?.time])).toEqual(rounds);
});
