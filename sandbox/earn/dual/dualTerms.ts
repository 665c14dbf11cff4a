// Simulates the validation of dual investments.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Terms } from '../../exchange/bots/bot';
import type { ExchangeCore } from '../../exchange/core';
import { aboveMaximumError, belowMinimumError } from '../../exchange/kinds/shares';
import { type Money, parseMoney, roundDown } from '../../exchange/money';
import type { JsonObject } from '../../market/wire';
import { decimalsOf, limitsOf } from './dualMarkets';
import { coinsOf, type DualOffer, offerOf, quoteOf } from './dualProducts';

/** Amount of a request in the invested coin. 0 if it is missing, which is below the minimum. */
export const dualAmount = (offer: DualOffer, { base_amount, currency_amount }: JsonObject): Money =>
  roundDown(
    parseMoney(offer.type === 'DUAL_BASE' ? base_amount : currency_amount) ?? 0n,
    decimalsOf(coinsOf(offer)[0]),
  );

/** The product of a request. Rejects it if its yield has changed since the user saw it. */
export const agreedOffer = (core: ExchangeCore, request: JsonObject): DualOffer => {
  const now = core.events.now();
  const offer = offerOf(core, request.product_id, now);
  const quote = quoteOf(offer, now);
  // The yield is base_profit × profit_cos_ratio.
  if (
    parseMoney(request.base_profit) !== parseMoney(quote.base_profit) ||
    parseMoney(request.profit_cos_ratio) !== parseMoney(quote.profit_cos_ratio)
  )
    throw new RejectedRequestError(40600200, 'this product pays something else by now');
  return offer;
};

/** Validates the amount of an investment. Returns the funds that it takes from the user. */
export const dualTerms = (core: ExchangeCore, request: JsonObject): Terms => {
  const offer = agreedOffer(core, request);
  const [coin] = coinsOf(offer);
  const { least, most } = limitsOf(coin);
  const amount = dualAmount(offer, request);
  if (amount < least) throw belowMinimumError(least);
  if (amount > most) throw aboveMaximumError(most);
  return { funds: [[coin, amount]], minInvestment: least };
};
