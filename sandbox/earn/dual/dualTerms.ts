import { Refusal } from '../../account/Refusal';
import type { Terms } from '../../exchange/bots/bot';
import type { Core } from '../../exchange/core';
import { tooLittle, tooMuch } from '../../exchange/kinds/shares';
import { type Money, readMoney, roundDown } from '../../exchange/money';
import type { Item } from '../../market/wire';
import { decimalsOf, limitsOf } from './dualMarkets';
import { coinsOf, type DualOffer, offerOf, quoteOf } from './dualProducts';

/** Amount of a request, in the coin that the product accepts. */
export const dualAmount = (offer: DualOffer, { base_amount, currency_amount }: Item): Money =>
  roundDown(
    readMoney(offer.type === 'DUAL_BASE' ? base_amount : currency_amount) ?? 0n,
    decimalsOf(coinsOf(offer)[0]),
  );

/** The product of a request. Rejects it if its yield has changed since the user saw it. */
export const agreedOffer = (core: Core, request: Item): DualOffer => {
  const now = core.events.now();
  const offer = offerOf(core, request.product_id, now);
  const quote = quoteOf(offer, now);
  if (
    readMoney(request.base_profit) !== readMoney(quote.base_profit) ||
    readMoney(request.profit_cos_ratio) !== readMoney(quote.profit_cos_ratio)
  )
    throw new Refusal(40600200, 'this product pays something else by now');
  return offer;
};

/** Validates the amount of an investment. */
export const dualTerms = (core: Core, request: Item): Terms => {
  const offer = agreedOffer(core, request);
  const [coin] = coinsOf(offer);
  const { least, most } = limitsOf(coin);
  const amount = dualAmount(offer, request);
  if (amount < least) throw tooLittle(least);
  if (amount > most) throw tooMuch(most);
  return { funds: [[coin, amount]], least };
};
