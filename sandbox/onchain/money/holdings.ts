// Simulates the balances of on-chain wallets.

import { utcDayStart } from '../../core/clock';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { Exchange } from '../../exchange/exchange';
import { formatMoney, type Money, moneyToNumber } from '../../exchange/money';
import { dollars } from '../market/figures';
import { type ChainToken, chainTokens, eth, priceOfToken, tokenOfCoin, tokenToWire } from '../tokens';
import { averageCostOf, todayOf } from './flows';

/** Returns a user's choices of tokens to show (`true`) or hide (`false`) in the list: `tokenVisibilityIn(world)(userId)`. */
export const tokenVisibilityIn = oncePerWorld(() => {
  const choices = new Map<string, Map<ChainToken, boolean>>();
  return (userId: string) => {
    const userChoices = choices.get(userId) ?? new Map<ChainToken, boolean>();
    choices.set(userId, userChoices);
    return userChoices;
  };
});

/** Tokens in the list of a new wallet. */
const defaultTokens = new Set([eth, tokenOfCoin('USDT')]);

/** Tokens in a user's list, including hidden ones: default tokens, tokens with a balance, and added ones. */
export const listedFor = ({ onchain }: Exchange, userId: string, choices: ReadonlyMap<ChainToken, boolean>) =>
  chainTokens.filter(
    (token) => defaultTokens.has(token) || choices.has(token) || onchain.balanceOf(userId, token) > 0n,
  );

export const walletToWire = ({ onchain, market, events }: Exchange, userId: string) => {
  const now = events.now();
  const { profit, invested } = todayOf(market, onchain.flowsOf(userId), now, utcDayStart(now));
  // Like the list of tokens, without the coins that a pending transaction has reserved.
  const total = chainTokens.reduce(
    (sum, token) =>
      sum + moneyToNumber(onchain.balanceOf(userId, token)) * (priceOfToken(market, token, now) ?? 0),
    0,
  );
  return {
    address: onchain.walletOf(userId),
    total_usd: dollars(total),
    today_pnl_usd: dollars(profit),
    // A percentage with two decimals, which `dollars` formats, too.
    today_pnl_percent: invested > 0 ? dollars((profit / invested) * 100) : '0',
  };
};

interface Row {
  token: ChainToken;
  balance: Money;
  /** In dollars, like the fields below. `NaN` if unknown. */
  price: number;
  value: number;
  /** Purchase cost of the balance. */
  cost: number;
  pnl: number;
}
export type RowOrder = 'price' | 'value' | 'cost' | 'pnl';

/** Sorts rows by a value. Unknown values are always last. */
const compareBy = (orderby: RowOrder, isAscending: boolean) => (a: Row, b: Row) => {
  const [valueA, valueB] = [a[orderby], b[orderby]];
  if (Number.isNaN(valueA) || Number.isNaN(valueB))
    return Number(Number.isNaN(valueA)) - Number(Number.isNaN(valueB));
  return isAscending ? valueA - valueB : valueB - valueA;
};

export const rowsOf = (
  { onchain, market, events }: Exchange,
  userId: string,
  tokens: readonly ChainToken[],
  { orderby = 'value', isRising = false }: { orderby?: RowOrder; isRising?: boolean },
): Row[] =>
  tokens
    .map((token) => {
      const balance = onchain.balanceOf(userId, token);
      const price = priceOfToken(market, token, events.now()) ?? Number.NaN;
      const value = moneyToNumber(balance) * price;
      const cost = moneyToNumber(balance) * averageCostOf(market, onchain.flowsOf(userId), token);
      return { token, balance, price, value, cost, pnl: value - cost };
    })
    .toSorted(compareBy(orderby, isRising));

export const rowToWire = (
  context: Parameters<typeof tokenToWire>[0],
  { token, balance, value, cost, pnl }: Row,
) => ({
  ...tokenToWire(context, token),
  balance: formatMoney(balance),
  ...(!Number.isNaN(value) && { value: dollars(value), cost: dollars(cost), pnl: dollars(pnl) }),
});
