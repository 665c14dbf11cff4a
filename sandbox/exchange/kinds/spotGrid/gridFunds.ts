import type { Pair } from '../../../market/pairs';
import type { Item } from '../../../market/wire';
import type { Desk } from '../../bots/bot';
import { type Money, money, over, readMoney } from '../../money';
import { boughtWith } from '../../spot/trade';

const one = money(1);

/** Money that a grid trades with beside its user's own. */
export interface Credit {
  take: () => void;
  /** Gives it back out of what the grid holds. */
  repay: (trade: Desk['trade']) => void;
}

/** Older grids can count in the base coin: what they have cost and earned, and what they give back. */
export const earnsBase = (type: string, { earn_coin }: Item, { base }: Pair): boolean =>
  earn_coin === base && !['gridV4', 'grid_v5'].includes(type);

/** What was put into a grid that counts in the base coin, at the price of its beginning; `price` for one that has not begun. */
export const costInBase = (record: Item, price: Money): Money =>
  (readMoney(record.base_total_investment) ?? 0n) +
  over(readMoney(record.quote_total_investment) ?? 0n, readMoney(record.open_price) || price);

/** What a user puts into a grid: either coin of its pair, or both. */
export const fundsOf = ({ base_total_investment, quote_total_investment }: Item, { base, quote }: Pair) => {
  const funds: [string, Money][] = [
    [base, readMoney(base_total_investment) ?? 0n],
    [quote, readMoney(quote_total_investment) ?? 0n],
  ];
  return funds.filter(([, amount]) => amount > 0n);
};

/**
 * Turns what a bot holds into the coin in which it earns, or into dollars. Tells the price of its end, and what it held
 * before, less the fees of these sales: the app values what has ended by these.
 */
export const sellOut = (desk: Desk, model: unknown, isInBase: boolean) => {
  const { pair, core } = desk;
  const toDollars = pair.quote === 'USDT' ? undefined : core.market.find(`${pair.quote}/USDT`);
  const dollars = toDollars ? core.priceOf(toDollars) : one;
  const before = { price: desk.price(), base: desk.balance(pair.base), quote: desk.balance(pair.quote) };
  const tag = 'close_position';
  /** Out of the money, so that the coins stay as many as were sold. */
  const takeOff = (fee: Money) => {
    if (before.quote >= fee) before.quote -= fee;
    else before.base -= over(fee, before.price);
  };
  if (model === 'TO_QUOTE' && isInBase) {
    const amount = boughtWith(pair, before.quote, before.price);
    if (!amount) return { ...before, dollars };
    takeOff(desk.trade('buy', amount, before.price, { tag }).fee);
  } else if (model !== 'NOT_SELL' && before.base)
    takeOff(desk.trade('sell', before.base, before.price, { tag }).fee);
  if (model === 'TO_USDT' && toDollars)
    takeOff(
      over(desk.trade('sell', desk.balance(pair.quote), dollars, { tag, pair: toDollars }).fee, dollars),
    );
  return { ...before, dollars };
};
