// Validates requests for one-click positions.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { Pair } from '../../../market/pairs';
import type { JsonObject } from '../../../market/wire';
import type { Kind } from '../../bots/bot';
import type { ExchangeCore } from '../../core';
import { type Money, multiply, parseMoney } from '../../money';
import { minQuantity } from '../futuresTerms';
import { checkValue, leverageOf } from '../leverage';
import { belowMinimumError } from '../shares';
import { parsePositionStops } from './stopSettings';

/**
 * A missing amount counts as 0, which `termsOf` then rejects if the minimum is above 0.
 */
export const investmentOf = ({ quote_invest }: JsonObject): Money => parseMoney(quote_invest) ?? 0n;
/** Additional margin, which only lowers the risk of a liquidation. */
export const extraMarginOf = ({ reverse_margin }: JsonObject): Money => parseMoney(reverse_margin) ?? 0n;
/**
 * Ignores case. Any other value, even a missing side, counts as selling.
 */
export const isBuying = ({ side }: JsonObject) => /^(buy|long)$/i.test(String(side));

/**
 * With a minimum quantity of 0.001, a price of 60000 and a leverage of 10, this is 60 / 10 = 6.
 * `leverage` has to be a whole number, as `BigInt` throws for fractions.
 */
export const minMargin = (
  core: ExchangeCore,
  pair: Pair,
  leverage: number,
  price = core.priceOf(pair),
): Money => multiply(minQuantity(core, pair, price), price) / BigInt(leverage);

export const termsOf: Kind['terms'] = (request, pair, core) => {
  const [leverage, investment] = [leverageOf(request, pair), investmentOf(request)];
  // `||` also turns a price of 0 into `undefined`, so that the default, the current price,
  // applies.
  const minimum = minMargin(core, pair, leverage, parseMoney(request.price) || undefined);
  if (investment < minimum) throw belowMinimumError(minimum);
  checkValue(pair, leverage, investment * BigInt(leverage));
  if (request.post_only) {
    const [price, limit] = [core.priceOf(pair), parseMoney(request.price) ?? 0n];
    // At a price of 100, this rejects purchases at 101 and sales at 99, but neither at 100.
    const isFilledAtOnce = isBuying(request) ? limit > price : limit < price;
    if (isFilledAtOnce) throw new RejectedRequestError(-2025, 'the order would not wait');
  }
  // Rejects invalid stops.
  parsePositionStops(request.tp_sl_params);
  // The extra margin is paid too, but counts neither towards the minimum nor the leveraged value.
  return { minInvestment: minimum, funds: [[pair.quote, investment + extraMarginOf(request)]] };
};
