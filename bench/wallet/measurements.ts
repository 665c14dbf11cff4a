import type { FullBalanceSnapshot } from '@/wallet/balances/balanceRecords';
import { mergeBalanceData } from '@/wallet/balances/mergeBalances';
import { mergeData } from '@/wallet/balances/sections';
import { setDependenciesForTests } from '../../src/network/dependency/setDependenciesForTests';
import { printSpeedup } from '../timesOf';

setDependenciesForTests('http://127.0.0.1');

const coins = Array.from({ length: 800 }, (_, i) => `COIN${i}`);
const turns = 100;

/** One coin has a balance of 2, in each turn another one. All others have 1. */
const balancesAt = (turn: number) =>
  coins.map((coin, i) => {
    const free = String(i === turn ? 2 : 1);
    return { coin, assets: free, debts: '0', free, frozen: '0' };
  });
const prices = Object.fromEntries(
  coins.map((coin, i) => [
    coin,
    {
      price_in_usd: String(i + 0.5),
      price_in_btc: '0.00001234',
      change_24h_in_usd: '0.0123',
      change_24h_in_btc: '-0.01',
    },
  ]),
);
const snapshotAt = (turn: number): FullBalanceSnapshot => ({
  prices,
  // Despite its name, `bot_account` also contains the spot account.
  bot_account: { detail: [{ type: 'spot', list: balancesAt(turn), timestamp: 1 }] },
});

const pushes = Array.from({ length: turns }, (_, turn) => balancesAt(turn));
let timestamp = 1;
// Turn -1 is the initial state, in which no balance has grown.
let current: FullBalanceSnapshot | undefined = snapshotAt(-1);
// Caches the rows, as in the running app: later calls only calculate changed ones.
mergeData(current);
const push = (turn: number) => {
  timestamp += 1;
  const data = { balances: pushes[turn] ?? [], timestamp };
  current = mergeBalanceData(current, { type: 'ws_update', data });
  if (current) mergeData(current);
};
const mergeAll = (turn: number) => mergeData(snapshotAt(turn));
printSpeedup(
  { name: 'one changed balance among 800 coins', run: push, runs: turns },
  { name: 'working all of them out', run: mergeAll, runs: turns },
  // At least 20 times as fast.
  20,
);

const spot = current && mergeData(current).list[0];
if (spot?.data[turns - 1]?.totalAmount !== '2') throw new Error('The change was lost: nothing was measured');
process.exit();
