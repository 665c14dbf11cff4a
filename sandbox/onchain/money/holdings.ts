import { utcDayStart } from '../../core/clock';
import type { Exchange } from '../../exchange/exchange';
import { formatMoney, type Money, moneyToNumber } from '../../exchange/money';
import { oncePerWorld } from '../../user/oncePerWorld';
import { dollars } from '../market/figures';
import { type ChainToken, chainTokens, eth, priceOfToken, tokenOfCoin, tokenToWire } from '../tokens';
import { averageCostOf, todayOf } from './flows';

/** Tokens that users have added to their list or hidden, by user id. */
export const shownTokensIn = oncePerWorld(() => {
  const choices = new Map<string, Map<ChainToken, boolean>>();
  return (userId: string) => {
    const known = choices.get(userId) ?? new Map<ChainToken, boolean>();
    choices.set(userId, known);
    return known;
  };
});

/** Tokens in the list of a new wallet. */
const defaultTokens = new Set([eth, tokenOfCoin('USDT')]);

/** Tokens in a user's list: default tokens, tokens with a balance, and added ones. */
export const listedFor = ({ onchain }: Exchange, userId: string, choices: ReadonlyMap<ChainToken, boolean>) =>
  chainTokens.filter(
    (token) => defaultTokens.has(token) || choices.has(token) || onchain.balanceOf(userId, token) > 0n,
  );

export const walletToWire = ({ onchain, market, events }: Exchange, userId: string) => {
  const now = events.now();
  const { total, profit, invested } = todayOf(market, onchain.flowsOf(userId), now, utcDayStart(now));
  return {
    address: onchain.walletOf(userId),
    total_usd: dollars(total),
    today_pnl_usd: dollars(profit),
    today_pnl_percent: invested > 0 ? dollars((profit / invested) * 100) : '0',
  };
};

interface Row {
  token: ChainToken;
  balance: Money;
  price: number;
  value: number;
  cost: number;
  pnl: number;
}
export type RowOrder = 'price' | 'value' | 'cost' | 'pnl';

/** Sorts rows by a value. Unknown values are always last. */
const byFigure = (orderby: RowOrder, isRising: boolean) => (a: Row, b: Row) => {
  const [left, right] = [a[orderby], b[orderby]];
  if (Number.isNaN(left) || Number.isNaN(right))
    return Number(Number.isNaN(left)) - Number(Number.isNaN(right));
  return isRising ? left - right : right - left;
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
    .toSorted(byFigure(orderby, isRising));

export const rowToWire = (
  at: Parameters<typeof tokenToWire>[0],
  { token, balance, value, cost, pnl }: Row,
) => ({
  ...tokenToWire(at, token),
  balance: formatMoney(balance),
  ...(!Number.isNaN(value) && { value: dollars(value), cost: dollars(cost), pnl: dollars(pnl) }),
});
