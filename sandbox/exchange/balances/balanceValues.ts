// Calculates the value of simulated balances.

import { cardBalancesOf } from '../../card/cardBalances';
import { earnRowsOf } from '../../earn/staking/earnBalances';
import type { Kind } from '../bots/bot';
import type { Holdings } from '../bots/holdings';
import { usdPriceOf } from '../core';
import { demoCoin, futuresLedgerAccount } from '../futures/position';
import { type Money, multiply, sumOf } from '../money';
import { type BotSources, userBalancesOf } from './botBalances';
import { investmentOf } from './botInvestments';
import { type CoinBalance, coinBalancesOf } from './coinBalances';
import { isSpot } from './spotRows';

/** What the value of a user's balances is calculated from. */
export interface BalanceSources extends BotSources {
  holdings: Holdings;
}

/** Bot types that balances list as copy trades. */
const copyTypes: ReadonlySet<string> = new Set(['copy_bot', 'smart_copy']);

/** Value in US dollars, with the unrealized profit of open positions. */
export const worthOf = (sources: BalanceSources, held: readonly CoinBalance[]): Money =>
  sumOf(held, ({ coin, amount, gain }) => multiply(usdPriceOf(sources, coin), amount + gain));

/** Balances of the futures account without demo money. */
export const futuresBalancesOf = (sources: BalanceSources, userId: string) =>
  coinBalancesOf(sources, futuresLedgerAccount(userId)).filter(({ coin }) => coin !== demoCoin);

/** Groups of bots in balances. "lending" has everything on the earn tab: savings, staking, loans and dual investments. */
type Group = 'trading_bot' | 'copy_trade' | 'lending';
const groupOf = ({ type, isBot }: Kind): Group => {
  if (isBot === false) return 'lending';
  return copyTypes.has(type) ? 'copy_trade' : 'trading_bot';
};

/** The user's running bots, loans and dual investments. */
const runningBotsOf = ({ holdings }: BalanceSources, userId: string) =>
  holdings.of(userId).filter(({ status }) => status === 'open');

/** Savings, staking and arbitrage products. They are not bots: their coins are in other ledger accounts. */
const earnProductsOf = (sources: BalanceSources, userId: string) =>
  earnRowsOf(sources.ledger, userId).map(({ row, held }) => ({
    row,
    held: [held],
    value: worthOf(sources, [held]),
    group: 'lending' as const,
    isLent: false,
  }));

/**
 * Running bots and earn products of a user, with their balances and value. `isLent`: runs with money of the exchange, which also
 * gets the profit, so nothing of it is the user's.
 */
export const botsOf = (sources: BalanceSources, userId: string) => [
  ...runningBotsOf(sources, userId).map((holding) => {
    const { id, kind } = holding;
    const held = userBalancesOf(sources, holding);
    const value = worthOf(sources, held);
    const row = { hm_order_id: id, hm_order_type: kind.type, ...investmentOf(sources, holding, value, held) };
    return { row, held, value, group: groupOf(kind), isLent: holding.loan?.isProfitForExchange };
  }),
  ...earnProductsOf(sources, userId),
];

/** Value of all balances of a user, by account. */
export const totalsOf = (sources: BalanceSources, userId: string) => {
  const spot = sources.ledger
    .holdingsOf(userId)
    .filter(({ ledgerAccount }) => isSpot(ledgerAccount))
    .map(({ coin, amount }) => ({ coin, amount, gain: 0n }));
  const [spotValue, futures] = [worthOf(sources, spot), worthOf(sources, futuresBalancesOf(sources, userId))];
  const bots =
    sumOf(runningBotsOf(sources, userId), (holding) => worthOf(sources, userBalancesOf(sources, holding))) +
    sumOf(earnProductsOf(sources, userId), ({ value }) => value);
  const cards = worthOf(sources, cardBalancesOf(sources.ledger, userId));
  return { spot: spotValue, futures, bots, cards, all: spotValue + futures + bots + cards };
};
