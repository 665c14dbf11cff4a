// Simulates how bots choose their next dual investment.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { day } from '../../../core/spans';
import { absolute, type Money, money, multiply, parseMoney } from '../../../exchange/money';
import type { JsonObject } from '../../../market/wire';
import { annualYieldOf, type DualOffer } from '../dualProducts';

const one = money(1);

interface Situation {
  /** The bot has bought coins, which the next product sells. */
  isSelling: boolean;
  /** Market price. */
  price: Money;
  /** Purchase price of the coins to sell. */
  boughtAt?: Money;
  now: number;
}
type OptionalPrice = Money | undefined;

/** Criteria for the next product. Undefined limits are ignored. */
interface Criteria {
  /** The strike price must be at or above these prices for selling, at or below them for buying. */
  strikeLimits?: OptionalPrice[];
  /** The strike price must not be farther away than this price. */
  farthestStrike?: OptionalPrice;
  /** The product closest to this value is chosen. By default, the one with the highest yield. */
  target?: { measure: (offer: DualOffer) => Money; value: OptionalPrice };
}

/** A price at a relative distance, such as 0.05 for 5%: above the given price for selling, below it for buying. */
const priceAtDistance = (price: Money, distance: OptionalPrice, { isSelling }: Situation): OptionalPrice =>
  distance === undefined ? undefined : multiply(price, isSelling ? one + distance : one - distance);

type Rule = (setting: (name: string) => OptionalPrice, situation: Situation) => Criteria;

/**
 * Criteria by type of bot. The two cycles buy and sell in turn. `setting` reads a setting; empty and missing ones are undefined.
 */
const rules = {
  cycle_buy: (setting, { isSelling, boughtAt }) => ({
    strikeLimits: [isSelling ? (setting('sell_price') ?? boughtAt) : setting('buy_price')],
  }),
  adv_cycle_buy: (setting, situation) => ({
    strikeLimits: situation.isSelling
      ? [priceAtDistance(situation.boughtAt ?? situation.price, setting('change_bound_min') ?? 0n, situation)]
      : [priceAtDistance(situation.price, setting('buy_bound_min'), situation), setting('buy_price')],
  }),
  target_return: (setting, { now }) => ({
    target: { measure: (offer) => annualYieldOf(offer, now), value: setting('target_return') },
  }),
  price_limit: (setting) => ({ strikeLimits: [setting('price_limit')] }),
  price_limit_bound: (setting, situation) => ({
    strikeLimits: [priceAtDistance(situation.price, setting('bound_min'), situation)],
    farthestStrike: priceAtDistance(situation.price, setting('bound_max'), situation),
    // Here, `price_limit_bound` is a setting: the preferred distance of the strike price.
    target: {
      measure: ({ strike }) => strike,
      value: priceAtDistance(situation.price, setting('price_limit_bound'), situation),
    },
  }),
  price_limit_market_bound: (setting, situation) => ({
    strikeLimits: [
      priceAtDistance(situation.price, setting('bound_min'), situation),
      // Highest purchase price.
      situation.isSelling ? undefined : setting('price_limit'),
    ],
  }),
} satisfies Record<string, Rule>;
export type DualBotKind = keyof typeof rules;

const isDualBotKind = (kind: unknown): kind is DualBotKind => typeof kind === 'string' && kind in rules;
export const readKind = (kind: unknown): DualBotKind => {
  if (!isDualBotKind(kind))
    throw new RejectedRequestError(-1, `no bot of dual investments is a ${String(kind)}`);
  return kind;
};

/** Chooses the next product by the bot's settings. Undefined if no product matches. */
export const chooseOffer = (
  kind: DualBotKind,
  conf: JsonObject,
  offers: readonly DualOffer[],
  situation: Situation,
): DualOffer | undefined => {
  const { isSelling, now } = situation;
  const setting = (name: string) => parseMoney(conf[name]);
  const rule: Rule = rules[kind];
  const { strikeLimits = [], farthestStrike, target } = rule(setting, situation);
  // Yields are fractions. Without `longest_period`, or with 0, products of any length match.
  const [minYield, maxYield, maxDays] = [
    setting('target_min'),
    setting('target_max'),
    Number(conf.longest_period),
  ];
  const isAtOrBeyond = (strike: Money, limit: OptionalPrice) =>
    limit === undefined || (isSelling ? strike >= limit : strike <= limit);
  const isNearEnough = (strike: Money) => {
    if (farthestStrike === undefined) return true;
    return isSelling ? strike <= farthestStrike : strike >= farthestStrike;
  };
  const hasRequestedYield = (offer: DualOffer) => {
    const rate = annualYieldOf(offer, now);
    return (minYield === undefined || rate >= minYield) && (maxYield === undefined || rate <= maxYield);
  };
  const matching = offers.filter(
    (offer) =>
      // Products of the type DUAL_BASE sell the coin at the strike price, others buy it.
      (offer.type === 'DUAL_BASE') === isSelling &&
      (!maxDays || offer.expireTime - now <= maxDays * day) &&
      strikeLimits.every((limit) => isAtOrBeyond(offer.strike, limit)) &&
      isNearEnough(offer.strike) &&
      hasRequestedYield(offer),
  );
  const { measure = (offer: DualOffer) => annualYieldOf(offer, now), value } = target ?? {};
  /** Lower is better. */
  const deviationOf = (offer: DualOffer) =>
    value === undefined ? -annualYieldOf(offer, now) : absolute(measure(offer) - value);
  return matching.toSorted((a, b) => Number(deviationOf(a) - deviationOf(b)))[0];
};
