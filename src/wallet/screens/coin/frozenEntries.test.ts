import { expect, test } from 'vitest';
import { frozenEntries } from './frozenEntries';

test('lists frozen parts in bots before those in orders and transfers', () => {
  const balance = (coin: string, free: string) => ({ coin, free, frozen: '0.5' });
  const bots = [
    { strategyId: 'a', strategyTag: 'grid_v5', balances: [balance('BTC', '1'), balance('USDT', '7')] },
    {
      strategyId: 'b',
      strategyTag: 'smart_rebalance',
      balances: ['BTC', 'ETH', 'USDT'].map((coin) => balance(coin, '2')),
    },
    { strategyId: 'c', strategyTag: 'grid_v5', balances: [balance('ETH', '1')] },
  ];
  const row = { coin: 'BTC', frozen: '4', frozen_by_order: '0', frozen_by_coinout: '4' };
  // The frozen amount of a bot includes its free coins: 1 + 0.5. USDT is left out of a bot's name if it has several other coins.
  expect(frozenEntries('BTC', row, bots)).toEqual([
    { id: 'a', reason: 'word_spot_grid', symbol: 'BTC/USDT', frozen: '1.5' },
    { id: 'b', reason: 'bot_kind_rebalance', symbol: 'BTC/ETH', frozen: '2.5' },
    { id: 'frozen_by_coinout', reason: 'frozen_coin_withdraw', symbol: 'BTC', frozen: '4' },
  ]);
});
