import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { day } from '../../../core/spans';
import { absolute, type Money, money, multiply, parseMoney } from '../../../exchange/money';
import type { Item } from '../../../market/wire';
import { type DualOffer, yearlyOf } from '../dualProducts';

const one = money(1);

interface Situation {
  isSelling: boolean;
  /** Market price. */
  price: Money;
  /** Purchase price of the coins to sell. */
  boughtAt?: Money;
  now: number;
}
type Limit = Money | undefined;

/** Criteria for the next product. Undefined limits are ignored. */
interface Search {
  /** The strike price must be at or above these prices for selling, at or below them for buying. */
  reach?: Limit[];
  /** The strike price must not be farther away than this price. */
  within?: Limit;
  /** The product closest to this value is chosen. By default, the one with the highest yield. */
  aim?: { of: (offer: DualOffer) => Money; at: Limit };
}

/** A price at a relative distance: above the given price for selling, below it for buying. */
const priceAtDistance = (price: Money, share: Limit, { isSelling }: Situation): Limit =>
  share === undefined ? undefined : multiply(price, isSelling ? one + share : one - share);

type Rule = (given: (name: string) => Limit, now: Situation) => Search;

/** Criteria by type of bot. `given` reads a setting; empty and missing ones are undefined. */
const searches = {
  cycle_buy: (given, { isSelling, boughtAt }) => ({
    reach: [isSelling ? (given('sell_price') ?? boughtAt) : given('buy_price')],
  }),
  adv_cycle_buy: (given, now) => ({
    reach: now.isSelling
      ? [priceAtDistance(now.boughtAt ?? now.price, given('change_bound_min') ?? 0n, now)]
      : [priceAtDistance(now.price, given('buy_bound_min'), now), given('buy_price')],
  }),
  target_return: (given, { now }) => ({
    aim: { of: (offer) => yearlyOf(offer, now), at: given('target_return') },
  }),
  price_limit: (given) => ({ reach: [given('price_limit')] }),
  price_limit_bound: (given, now) => ({
    reach: [priceAtDistance(now.price, given('bound_min'), now)],
    within: priceAtDistance(now.price, given('bound_max'), now),
    aim: { of: ({ strike }) => strike, at: priceAtDistance(now.price, given('price_limit_bound'), now) },
  }),
  price_limit_market_bound: (given, now) => ({
    reach: [
      priceAtDistance(now.price, given('bound_min'), now),
      // Highest purchase price.
      now.isSelling ? undefined : given('price_limit'),
    ],
  }),
} satisfies Record<string, Rule>;
export type DualBotKind = keyof typeof searches;

const isKnown = (kind: unknown): kind is DualBotKind => typeof kind === 'string' && kind in searches;
export const readKind = (kind: unknown): DualBotKind => {
  if (!isKnown(kind)) throw new RejectedRequestError(-1, `no bot of dual investments is a ${String(kind)}`);
  return kind;
};

/** Chooses the next product by the bot's settings. Undefined if no product matches. */
export const chooseOffer = (
  kind: DualBotKind,
  conf: Item,
  offers: readonly DualOffer[],
  situation: Situation,
): DualOffer | undefined => {
  const { isSelling, now } = situation;
  const given = (name: string) => parseMoney(conf[name]);
  const rule: Rule = searches[kind];
  const { reach = [], within, aim } = rule(given, situation);
  const [lowest, highest, longest] = [given('target_min'), given('target_max'), Number(conf.longest_period)];
  const reaches = (strike: Money, limit: Limit) =>
    limit === undefined || (isSelling ? strike >= limit : strike <= limit);
  const pays = (offer: DualOffer) => {
    const rate = yearlyOf(offer, now);
    return (lowest === undefined || rate >= lowest) && (highest === undefined || rate <= highest);
  };
  const matching = offers.filter(
    (offer) =>
      (offer.type === 'DUAL_BASE') === isSelling &&
      (!longest || offer.expireTime - now <= longest * day) &&
      reach.every((limit) => reaches(offer.strike, limit)) &&
      (within === undefined || offer.strike === within || !reaches(offer.strike, within)) &&
      pays(offer),
  );
  const { of = (offer: DualOffer) => yearlyOf(offer, now), at } = aim ?? {};
  /** Lower is better. */
  const deviationOf = (offer: DualOffer) =>
    at === undefined ? -yearlyOf(offer, now) : absolute(of(offer) - at);
  return matching.toSorted((a, b) => Number(deviationOf(a) - deviationOf(b)))[0];
};
