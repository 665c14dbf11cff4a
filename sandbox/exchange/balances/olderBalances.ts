// Simulates the older format of a user's balances.

import { cardBalancesOf } from '../../card/cardBalances';
import { dualAutoBot } from '../../earn/dual/auto/dualAutoKind';
import { dualInvestment } from '../../earn/dual/dualKind';
import { dualTrial } from '../../earn/dual/dualTrial';
import { dualManaged } from '../../earn/dual/managed/managedKind';
import { usdPriceOf } from '../core';
import type { Exchange } from '../exchange';
import { divide, formatMoney, type Money, money, sumOf } from '../money';
import { pricesOf } from './balances';
import { botsOf, totalsOf } from './balanceValues';
import { type CoinBalance, mergeByCoin } from './coinBalances';
import { spotRowsOf } from './spotRows';

/** A total in dollars and bitcoin. The older service's names of such fields differ only in their prefix. */
const toTotals = (exchange: Exchange, prefix: string, worth: Money) => ({
  [`${prefix}total_in_usd`]: formatMoney(worth),
  [`${prefix}total_in_btc`]: formatMoney(divide(worth, usdPriceOf(exchange, 'BTC'))),
});

/** Balances by coin, including unrealized profit. The older service calls them a module. */
const toModule = (held: CoinBalance[]) => ({
  currencies: Object.fromEntries(
    mergeByCoin(held).map(({ coin, amount, gain }) => [coin, { total: formatMoney(amount + gain) }]),
  ),
});

type Bot = ReturnType<typeof botsOf>[number];
/** Balances of bots by type. */
const toModules = (bots: readonly Bot[], types: readonly string[]) =>
  Object.fromEntries(
    types.map((type) => [
      type,
      toModule(bots.filter(({ row }) => row.hm_order_type === type).flatMap(({ held }) => held)),
    ]),
  );
const dualTypes: readonly string[] = [dualInvestment.type, dualTrial.type, dualManaged.type];

/** All balances of a user in the format of the older service: by account, with one entry for each coin. */
export const olderBalancesOf = (exchange: Exchange, userId: string) => {
  const spot = spotRowsOf(exchange.ledger, userId);
  const bots = botsOf(exchange, userId);
  const otherBots = bots.filter(
    ({ row }) => ![...dualTypes, dualAutoBot.type].includes(String(row.hm_order_type)),
  );
  const cards = cardBalancesOf(exchange.ledger, userId);
  const { balances, positions } = exchange.positions.accountOf(userId);
  const totals = totalsOf(exchange, userId);
  const marginOf = (coin: string) =>
    sumOf(
      positions.filter(({ symbol }) => symbol.endsWith(`/${coin}`)),
      ({ init_margin }) => money(init_margin),
    );
  const coins = [
    ...spot.map(({ coin }) => coin),
    ...bots.flatMap(({ held }) => held.map(({ coin }) => coin)),
    ...balances.map(({ coin }) => coin),
    ...cards.map(({ coin }) => coin),
  ];
  return {
    prices: pricesOf(exchange, coins),
    total: {
      // Prefixes: "trade" is the spot account, "finance" everything else, and "manual" spot and futures.
      ...toTotals(exchange, '', totals.all),
      ...toTotals(exchange, 'trade_', totals.spot),
      ...toTotals(exchange, 'finance_', totals.bots + totals.futures + totals.cards),
      ...toTotals(exchange, 'manual_', totals.spot + totals.futures),
    },
    data: {
      trade: {
        currencies: Object.fromEntries(spot.map(({ coin, free, assets }) => [coin, { free, total: assets }])),
      },
      // Debts of the spot account. Here, only bots and cards have any.
      debt: { currencies: {} },
      // The futures account.
      trader: {
        balances: balances.map((row) => ({ ...row, total_initial_margin: formatMoney(marginOf(row.coin)) })),
      },
      finance: {
        dual: toModules(bots, dualTypes),
        dual_auto: toModules(bots, [dualAutoBot.type]),
        module_finance: {
          // "lending" has all earn products except the dual investments above.
          ...Object.fromEntries(
            ['trading_bot', 'copy_trade', 'lending'].map((type) => [
              type,
              toModule(otherBots.filter(({ group }) => group === type).flatMap(({ held }) => held)),
            ]),
          ),
          cards: toModule(cards),
        },
      },
    },
  };
};
