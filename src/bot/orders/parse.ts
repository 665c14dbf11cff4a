import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { invalidFormError } from '@/bot/invalidFormError';
import { getMaxAmount, getMaxCost, getMinAmount, getMinCost } from '@/bot/orderSize/limits';
import { orderCostDecimals } from '@/bot/orderSize/moneyDecimals';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// Each function parses a price, amount (in the base coin) or cost (in the quote coin) that the user has typed for an order. It
// rounds the value to the decimals of the pair, and throws an error with the reason if the value is empty or outside the pair's
// limits. The common suffix of their names, `SupportTrading`, has no further meaning.
//
// A pair can limit both amount and cost. `price` converts one into the other. Without it, amounts are only checked against the
// limits for amounts, and costs against those for costs.
//
// Texts that aren't numbers count as 0, which only a minimum rejects.

/** Intentionally stricter than the other two: a price that equals a limit of the pair is rejected, too. */
export const parsePriceSupportTrading = (text: string, { limit, precision }: ExchangeSymbol): SafeDecimal => {
  if (text === '') throw invalidFormError($st('trade_error_input_price'));
  const price = new SafeDecimal(text).toDecimalPlaces(precision);
  const { min, max } = limit?.price ?? {};
  if (min && price.lessThanOrEqualTo(min))
    throw invalidFormError($st('trade_error_price_too_low', { text: $stn(min) }));
  if (max && price.greaterThanOrEqualTo(max))
    throw invalidFormError($st('trade_error_price_too_high', { text: $stn(max) }));
  return price;
};

export const parseAmountSupportTrading = (
  text: string,
  symbol: ExchangeSymbol,
  price?: Numeric,
): SafeDecimal => {
  if (text === '') throw invalidFormError($st('trade_error_input_quantity'));
  const amount = new SafeDecimal(text).toDecimalPlaces(symbol.amount);
  const [minimum, maximum] = [getMinAmount(symbol, price), getMaxAmount(symbol, price)];
  if (minimum?.greaterThan(amount))
    throw invalidFormError(
      $st('trade_error_low_amount', { text: `${$stn(minimum.toFixed())} ${symbol.baseDisplay}` }),
    );
  if (maximum?.lessThan(amount))
    throw invalidFormError(
      $st('trade_error_high_amount', { amount: `${$stn(maximum.toFixed())} ${symbol.baseDisplay}` }),
    );
  return amount;
};

export const parseCostSupportTrading = (
  text: string,
  symbol: ExchangeSymbol,
  price?: Numeric,
): SafeDecimal => {
  if (text === '') throw invalidFormError($st('trade_error_input_quantity'));
  const cost = new SafeDecimal(text).toDecimalPlaces(orderCostDecimals(symbol));
  const [minimum, maximum] = [getMinCost(symbol, price), getMaxCost(symbol, price)];
  if (minimum?.greaterThan(cost))
    throw invalidFormError(
      $st('trade_error_low_cost', { text: `${$stn(minimum.toFixed())} ${symbol.quoteDisplay}` }),
    );
  if (maximum?.lessThan(cost))
    throw invalidFormError(
      $st('trade_error_high_cost', { cost: `${$stn(maximum.toFixed())} ${symbol.quoteDisplay}` }),
    );
  return cost;
};
