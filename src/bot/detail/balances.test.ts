/*
 * Cancels a running demo bot of each listed type in a simulated exchange, and compares the coins
 * in its ledger account with those that `finalBalancesOf` reads from the ended bot's record. USDT
 * is left out on both sides.
 */
import { expect, test } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { createClock } from '../../../sandbox/core/clock';
import { demoUserId } from '../../../sandbox/core/demoAccount';
import { createExchange } from '../../../sandbox/exchange/exchange';
import { formatMoney } from '../../../sandbox/exchange/money';
import { createMarket } from '../../../sandbox/market/market';
import { finalBalancesOf } from './balances';

test('ended bots show the coins that they held before they sold them', () => {
  const clock = createClock(Date.UTC(2026, 5, 1));
  clock.set(clock.now(), true);
  setDependenciesForTests('http://127.0.0.1:9');
  const { holdings, ledger } = createExchange({ clock, market: createMarket(1) });
  const shown = ['martingale', 'aip', 'enhanced_aip', 'ig'].map((type) => {
    const bot = holdings.of(demoUserId).find(({ kind, status }) => kind.type === type && status === 'open');
    if (!bot) throw new Error(`There is no ${type}`);
    // Has to be read before the cancellation, which sells the coins.
    const coins = ledger.coinsOf(bot.ledgerAccount).filter(([coin]) => coin !== 'USDT');
    holdings.act(demoUserId, bot.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
    // The round trip through JSON leaves plain data, without undefined fields, as in a response.
    const order = convertToExchangeOrder(JSON.parse(JSON.stringify(holdings.toWire(bot))));
    // An unreadable record gives an empty list, which then differs from `held`.
    const balances = order ? finalBalancesOf(order).filter(({ coin }) => coin !== 'USDT') : [];
    return {
      type,
      held: coins.map(([coin, amount]) => ({ coin, amount: Number(formatMoney(amount)) })),
      balances,
    };
  });
  for (const { held, balances } of shown) expect(balances).toEqual(held);
  // Without this, a bot that held no coins would pass by comparing two empty lists.
  expect(shown.every(({ held }) => held.length > 0)).toBe(true);
});
