import type { Pair } from '../../market/pairs';
import type { Item } from '../../market/wire';
import type { Desk } from '../bot';
import { type Money, money, over, readMoney } from '../money';
import { boughtWith, broughtBy } from '../spot/trade';

const one = money(1);

/** What a user puts into a grid: either coin of its pair, or both. */
export const fundsOf = ({ base_total_investment, quote_total_investment }: Item, { base, quote }: Pair) => {
  const funds: [string, Money][] = [
    [base, readMoney(base_total_investment) ?? 0n],
    [quote, readMoney(quote_total_investment) ?? 0n],
  ];
  return funds.filter(([, amount]) => amount > 0n);
};

/**
 * Turns what a bot holds into the coin in which it earns. Tells what it held before, and the price that it got, fee
 * included: the app values what has ended by these.
 */
export const sellOut = (desk: Desk, model: unknown, earnsBase: boolean) => {
  const { pair, core } = desk;
  const toDollars = pair.quote === 'USDT' ? undefined : core.market.find(`${pair.quote}/USDT`);
  const dollars = toDollars ? core.priceOf(toDollars) : one;
  const before = { price: desk.price(), base: desk.balance(pair.base), quote: desk.balance(pair.quote) };
  const tag = 'close_position';
  if (model === 'TO_QUOTE' && earnsBase) {
    const amount = boughtWith(pair, before.quote, before.price);
    if (!amount) return { ...before, dollars };
    const { value, fee } = desk.trade('buy', amount, before.price, { tag });
    before.price = over(value + fee, amount);
  } else if (model !== 'NOT_SELL' && before.base)
    before.price = broughtBy(desk.trade('sell', before.base, before.price, { tag }));
  if (model === 'TO_USDT' && toDollars)
    desk.trade('sell', desk.balance(pair.quote), dollars, { tag, pair: toDollars });
  return { ...before, dollars };
};
