import type { FullBalanceSnapshot } from './balanceRecords';

/** Balances with an earn product, and the given coins in the spot account. `timestamp`: time of the list of coins. */
export const snapshot = (timestamp: number, ...list: object[]): FullBalanceSnapshot =>
  ({
    total_in_usdt: '10',
    prices: {},
    bot_account: {
      detail: [
        { type: 'staking', list: [{}] },
        { type: 'spot', timestamp, list },
      ],
    },
  }) as FullBalanceSnapshot;

export const btc = { coin: 'BTC', free: '1', frozen: '0' };
