import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { invalidForm } from '@/bot/invalidForm';
import {
  finerCostDecimals,
  getMaxAmount,
  getMaxCost,
  getMinAmount,
  getMinCost,
} from '@/bot/orderSize/limits';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// What was typed, cut to the decimals of its pair. It throws what is wrong with it.

export const parsePriceSupportTrading = (text: string, { limit, precision }: ExchangeSymbol): SafeDecimal => {
  if (text === '') throw invalidForm($st('trade_error_input_price'));
  const price = new SafeDecimal(text).toDecimalPlaces(precision);
  const { min, max } = limit?.price ?? {};
  if (min && price.lessThanOrEqualTo(min))
    throw invalidForm($st('trade_error_price_too_low', { text: $stn(min) }));
  if (max && price.greaterThanOrEqualTo(max))
    throw invalidForm($st('trade_error_price_too_high', { text: $stn(max) }));
  return price;
};

export const parseAmountSupportTrading = (
  text: string,
  symbol: ExchangeSymbol,
  price?: Numeric,
): SafeDecimal => {
  if (text === '') throw invalidForm($st('trade_error_input_quantity'));
  const amount = new SafeDecimal(text).toDecimalPlaces(symbol.amount);
  const [least, most] = [getMinAmount(symbol, price), getMaxAmount(symbol, price)];
  if (least?.greaterThan(amount))
    throw invalidForm(
      $st('trade_error_low_amount', { text: `${$stn(least.toFixed())} ${symbol.baseDisplay}` }),
    );
  if (most?.lessThan(amount))
    throw invalidForm(
      $st('trade_error_high_amount', { amount: `${$stn(most.toFixed())} ${symbol.baseDisplay}` }),
    );
  return amount;
};

export const parseCostSupportTrading = (
  text: string,
  symbol: ExchangeSymbol,
  price?: Numeric,
): SafeDecimal => {
  if (text === '') throw invalidForm($st('trade_error_input_quantity'));
  const cost = new SafeDecimal(text).toDecimalPlaces(finerCostDecimals(symbol));
  const [least, most] = [getMinCost(symbol, price), getMaxCost(symbol, price)];
  if (least?.greaterThan(cost))
    throw invalidForm(
      $st('trade_error_low_cost', { text: `${$stn(least.toFixed())} ${symbol.quoteDisplay}` }),
    );
  if (most?.lessThan(cost))
    throw invalidForm(
      $st('trade_error_high_cost', { cost: `${$stn(most.toFixed())} ${symbol.quoteDisplay}` }),
    );
  return cost;
};
