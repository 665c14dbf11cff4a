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

/** Criteria for the next product. The ones without a value are ignored. */
interface Criteria {
  /** Lowest strike prices for selling, highest ones for buying. */
  strikeLimits?: OptionalPrice[];
  /** Highest strike price for selling, lowest one for buying. */
  farthestStrike?: OptionalPrice;
  /** Of the matching products, the one closest to this strike price is chosen. */
  preferredStrike?: OptionalPrice;
  /** Of the matching products, the one closest to this annual yield is chosen. */
  preferredYield?: OptionalPrice;
}

/** A price at a relative distance, such as 0.05 for 5%: above the given price for selling, below it for buying. */
const priceAtDistance = (price: Money, distance: OptionalPrice, { isSelling }: Situation): OptionalPrice => {
  if (distance === undefined) return undefined;
  return multiply(price, isSelling ? one + distance : one - distance);
};

type Rule = (setting: (name: string) => OptionalPrice, situation: Situation) => Criteria;

/**
 * Criteria by type of bot. The two cycles buy and sell in turn. `setting` reads a setting; empty and missing ones are undefined.
 */
const rules = {
  cycle_buy: (setting, { isSelling, boughtAt }) => {
    if (!isSelling) return { strikeLimits: [setting('buy_price')] };
    return { strikeLimits: [setting('sell_price') ?? boughtAt] };
  },
  adv_cycle_buy: (setting, situation) => {
    const { isSelling, price, boughtAt = price } = situation;
    if (!isSelling) {
      const distantPrice = priceAtDistance(price, setting('buy_bound_min'), situation);
      return { strikeLimits: [distantPrice, setting('buy_price')] };
    }
    // Also without the setting, the bot doesn't sell below the purchase price.
    const minDistance = setting('change_bound_min') ?? 0n;
    return { strikeLimits: [priceAtDistance(boughtAt, minDistance, situation)] };
  },
  target_return: (setting) => ({ preferredYield: setting('target_return') }),
  price_limit: (setting) => ({ strikeLimits: [setting('price_limit')] }),
  price_limit_bound: (setting, situation) => {
    const priceAt = (distance: OptionalPrice) => priceAtDistance(situation.price, distance, situation);
    return {
      strikeLimits: [priceAt(setting('bound_min'))],
      farthestStrike: priceAt(setting('bound_max')),
      // This setting has the same name as the type of bot.
      preferredStrike: priceAt(setting('price_limit_bound')),
    };
  },
  price_limit_market_bound: (setting, situation) => {
    const distantPrice = priceAtDistance(situation.price, setting('bound_min'), situation);
    // `price_limit` is the highest purchase price.
    return { strikeLimits: situation.isSelling ? [distantPrice] : [distantPrice, setting('price_limit')] };
  },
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
  const { strikeLimits = [], farthestStrike, preferredStrike, preferredYield } = rule(setting, situation);
  // Yields are fractions. Without `longest_period`, or with 0, products of any length match.
  const [minYield, maxYield, maxDays] = [
    setting('target_min'),
    setting('target_max'),
    Number(conf.longest_period),
  ];
  const isWithinLimit = (strike: Money, limit: OptionalPrice) => {
    if (limit === undefined) return true;
    return isSelling ? strike >= limit : strike <= limit;
  };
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
      strikeLimits.every((limit) => isWithinLimit(offer.strike, limit)) &&
      isNearEnough(offer.strike) &&
      hasRequestedYield(offer),
  );
  /** The offer with the lowest rank is chosen. */
  const rankOf = (offer: DualOffer): Money => {
    const annualYield = annualYieldOf(offer, now);
    if (preferredStrike !== undefined) return absolute(offer.strike - preferredStrike);
    if (preferredYield !== undefined) return absolute(annualYield - preferredYield);
    // Without a preference, the highest yield wins.
    return -annualYield;
  };
  return matching.toSorted((a, b) => Number(rankOf(a) - rankOf(b)))[0];
};
