/*
 * Checks how `mergeData` turns a snapshot into sections and totals: which trial funds count, when
 * the spot list is complete, and which row a coin's name finds. The snapshots are built by hand
 * and don't pass through `readBalances`, so each holds just the fields that its test needs.
 */
import { expect, test } from 'vitest';
import type { FullBalanceSnapshot } from './balanceRecords';
import { findCoin } from './displayRows';
import { mergeData, spotRowOf } from './sections';
import { btc, snapshot } from './snapshotForTests';
import { spotRowsOf } from './spotRows';

test('counts trial funds of earn products, but not of bots', () => {
  const group = (type: string) => ({ type, list: [{ trial_fund: '10', investment_token: 'USDT' }] });
  // Both groups lend 10 USDT, but only `lending` counts: 10 × 1 = 10 USD and 10 × 0.00002 = 0.0002
  // BTC. With the bot, it would be 20 and 0.0004.
  const { total } = mergeData({
    prices: { USDT: { price_in_usd: '1', price_in_btc: '0.00002' } },
    bot_account: { detail: [group('lending'), group('trading_bot')] },
  } as FullBalanceSnapshot);
  expect(total).toMatchObject({ trialFundInUSD: '10', trialFundInBTC: '0.0002' });
});

test('coins can be missing if the response lacks the list of meme coins', () => {
  const balances = snapshot(10, btc);
  balances.bot_account?.detail?.push({ type: 'snar_low' });
  expect(mergeData(balances).isSpotComplete).toBe(false);
});

test.each([
  ['a meme coin from its separate group', 'WOOF', '7'],
  ['a leveraged token by the name of its pair', 'BTC3P', '3'],
  ['a leveraged token by the name in the balances', 'BTC3L', '3'],
  ['nothing for the opposite leveraged token', 'BTC3M', undefined],
])('forms and pages find %s', (_, coin, free) => {
  const balances = snapshot(10, btc, { coin: 'BTC3L', free: '3' });
  balances.bot_account?.detail?.push({ type: 'snar_low', list: [{ coin: 'WOOF', free: '7' }] });
  // Forms search with the first function, pages with the second.
  expect(findCoin(spotRowsOf(balances), coin)?.free).toBe(free);
  expect(spotRowOf(mergeData(balances), coin)?.free).toBe(free);
});
