import type { Pair } from '../../market/pairs';
import type { Item } from '../../market/wire';
import type { Desk } from '../holdings';
import { type Money, money, readMoney } from '../money';

const one = money(1);

/** What a user puts into a grid: either coin of its pair, or both. */
export const fundsOf = ({ base_total_investment, quote_total_investment }: Item, { base, quote }: Pair) => {
  const funds: [string, Money][] = [
    [base, readMoney(base_total_investment) ?? 0n],
    [quote, readMoney(quote_total_investment) ?? 0n],
  ];
  return funds.filter(([, amount]) => amount > 0n);
};

/** What a bot sells at its end, at which prices in dollars; the app values what has ended by them. */
export const sellOut = (desk: Desk, model: unknown) => {
  const { pair, core } = desk;
  const toDollars = pair.quote === 'USDT' ? undefined : core.market.find(`${pair.quote}/USDT`);
  const dollars = toDollars ? core.priceOf(toDollars) : one;
  const before = { price: desk.price(), base: desk.balance(pair.base), quote: desk.balance(pair.quote) };
  const tag = 'close_position';
  if (model !== 'NOT_SELL' && before.base) desk.trade('sell', before.base, before.price, { tag });
  if (model === 'TO_USDT' && toDollars)
    desk.trade('sell', desk.balance(pair.quote), dollars, { tag, pair: toDollars });
  return { ...before, dollars };
};
