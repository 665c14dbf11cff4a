import { Refusal } from '../../../account/Refusal';
import { day } from '../../../core/spans';
import { absolute, type Money, money, readMoney, times } from '../../../exchange/money';
import type { Item } from '../../../market/wire';
import { type DualOffer, yearlyOf } from '../dualProducts';

const one = money(1);

interface Situation {
  isSelling: boolean;
  /** The market's. */
  price: Money;
  /** At which it has bought what it now sells. */
  boughtAt?: Money;
  now: number;
}
type Limit = Money | undefined;

/** What a bot looks for. Unset limits restrict nothing. */
interface Search {
  /** Prices that the strike reaches: it sells there or above, and buys there or below. */
  reach?: Limit[];
  /** The price beyond which the strike doesn't lie. */
  within?: Limit;
  /** What a product should be like; without that the best rate comes first. */
  aim?: { of: (offer: DualOffer) => Money; at: Limit };
}

/** A price so far away from another one: above it to sell, below it to buy. */
const away = (price: Money, share: Limit, { isSelling }: Situation): Limit =>
  share === undefined ? undefined : times(price, isSelling ? one + share : one - share);

type Rule = (given: (name: string) => Limit, now: Situation) => Search;

/** How each kind of bot chooses among what is offered. `given` reads a setting; "" and what is missing are unset. */
const searches = {
  cycle_buy: (given, { isSelling, boughtAt }) => ({
    reach: [isSelling ? (given('sell_price') ?? boughtAt) : given('buy_price')],
  }),
  adv_cycle_buy: (given, now) => ({
    reach: now.isSelling
      ? [away(now.boughtAt ?? now.price, given('change_bound_min') ?? 0n, now)]
      : [away(now.price, given('buy_bound_min'), now), given('buy_price')],
  }),
  target_return: (given, { now }) => ({
    aim: { of: (offer) => yearlyOf(offer, now), at: given('target_return') },
  }),
  price_limit: (given) => ({ reach: [given('price_limit')] }),
  price_limit_bound: (given, now) => ({
    reach: [away(now.price, given('bound_min'), now)],
    within: away(now.price, given('bound_max'), now),
    aim: { of: ({ strike }) => strike, at: away(now.price, given('price_limit_bound'), now) },
  }),
  price_limit_market_bound: (given, now) => ({
    reach: [
      away(now.price, given('bound_min'), now),
      // The highest price at which it buys.
      now.isSelling ? undefined : given('price_limit'),
    ],
  }),
} satisfies Record<string, Rule>;
export type DualBotKind = keyof typeof searches;

const isKnown = (kind: unknown): kind is DualBotKind => typeof kind === 'string' && kind in searches;
export const readKind = (kind: unknown): DualBotKind => {
  if (!isKnown(kind)) throw new Refusal(-1, `no bot of dual investments is a ${String(kind)}`);
  return kind;
};

/** What a bot invests in next, by its settings; nothing where none of the products of its side fits. */
export const chooseOffer = (
  kind: DualBotKind,
  conf: Item,
  offers: readonly DualOffer[],
  situation: Situation,
): DualOffer | undefined => {
  const { isSelling, now } = situation;
  const given = (name: string) => readMoney(conf[name]);
  const rule: Rule = searches[kind];
  const { reach = [], within, aim } = rule(given, situation);
  const [lowest, highest, longest] = [given('target_min'), given('target_max'), Number(conf.longest_period)];
  const reaches = (strike: Money, limit: Limit) =>
    limit === undefined || (isSelling ? strike >= limit : strike <= limit);
  const pays = (offer: DualOffer) => {
    const rate = yearlyOf(offer, now);
    return (lowest === undefined || rate >= lowest) && (highest === undefined || rate <= highest);
  };
  const fitting = offers.filter(
    (offer) =>
      (offer.type === 'DUAL_BASE') === isSelling &&
      (!longest || offer.expireTime - now <= longest * day) &&
      reach.every((limit) => reaches(offer.strike, limit)) &&
      (within === undefined || offer.strike === within || !reaches(offer.strike, within)) &&
      pays(offer),
  );
  const { of = (offer: DualOffer) => yearlyOf(offer, now), at } = aim ?? {};
  /** The smaller, the better. */
  const missOf = (offer: DualOffer) => (at === undefined ? -yearlyOf(offer, now) : absolute(of(offer) - at));
  return fitting.toSorted((a, b) => Number(missOf(a) - missOf(b)))[0];
};
