// Creates requests for simulated dual investments.

import { day } from '../../core/spans';
import type { ExchangeCore } from '../../exchange/core';
import { formatMoney } from '../../exchange/money';
import type { JsonObject } from '../../market/wire';
import type { DualBotKind } from './auto/chooseOffer';
import { dualMarkets } from './dualMarkets';
import { type DualOffer, type DualType, offersOf, quoteOf } from './dualProducts';

/** Criteria for choosing a product in demo data and tests. */
export interface DualChoice {
  base: string;
  currency?: string;
  type: DualType;
  /** In the invested coin: `base` for the type DUAL_BASE, otherwise `currency`. */
  amount: string;
  /** Distance between strike price and market price, as a fraction. Must be one of `distances` in dualProducts.ts. */
  distance: number;
  /** Minimum term. */
  days: number;
}

const offerFor = (
  core: ExchangeCore,
  { base, currency = 'USDT', type, distance, days }: DualChoice,
): DualOffer => {
  const now = core.events.now();
  const market = dualMarkets.find((candidate) => candidate.base === base && candidate.currency === currency);
  const offer =
    market &&
    offersOf(core, market, now).find(
      (candidate) =>
        candidate.type === type &&
        candidate.distance === distance &&
        candidate.expireTime - now >= days * day,
    );
  if (!offer) throw new Error(`Nothing is offered for ${days} days of ${base}`);
  return offer;
};

const purchaseOf = (core: ExchangeCore, offer: DualOffer, amount: string): JsonObject => ({
  base: offer.base,
  product_id: offer.product_id,
  [offer.type === 'DUAL_BASE' ? 'base_amount' : 'currency_amount']: amount,
  ...quoteOf(offer, core.events.now()),
});

/** Request for a manual investment. */
export const dualPurchaseRequest = (core: ExchangeCore, choice: DualChoice): JsonObject => ({
  ...purchaseOf(core, offerFor(core, choice), choice.amount),
  invest_tag: 'dualCoin',
});

/** Request for a bot that starts with the chosen product. `conf`: settings that depend on the kind of bot. */
export const dualBotRequest = (
  core: ExchangeCore,
  choice: DualChoice,
  kind: DualBotKind,
  conf: JsonObject,
): JsonObject => {
  const offer = offerFor(core, choice);
  // Both tags stand for bots that reinvest. The first starts with the base coin, the second with the currency.
  const invest_tag = choice.type === 'DUAL_BASE' ? 'takeProfitAuto' : 'dualCoinAuto';
  return {
    base: offer.base,
    invest_tag,
    hm_order_type: 'dual_auto',
    sub_order_type: kind,
    conf: kind === 'price_limit' ? { price_limit: formatMoney(offer.strike), ...conf } : conf,
    first_invest: { ...purchaseOf(core, offer, choice.amount), invest_tag },
  };
};
