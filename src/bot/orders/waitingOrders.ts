import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { OrderRequest } from '@/bot/create/createOrder';
import { fractionOf } from '@/bot/create/formNumbers';
import { invalidFormError } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { parseAmountSupportTrading, parsePriceSupportTrading } from './parse';
import { checkTrailing, checkTrigger } from './smartTrade';

// Orders that wait for a price. Typed prices and amounts are rounded to the precision of the pair.

interface Order {
  symbol: ExchangeSymbol;
  side: 'buy' | 'sell';
  amount: string;
  baseAvailable: Numeric;
  quoteAvailable: Numeric;
  /** Latest price; empty while loading. */
  latest: Numeric;
}

/**
 * Validates the amount against the balance and the limits of the pair. The balance needn't cover the fee, as the exchange then buys
 * less. `minSalePrice`: lowest price at which the bot may sell the coins later. Even then, the sale must reach the minimum value of
 * an order.
 */
const payableAmount = (order: Order, price: SafeDecimal, minSalePrice = price): SafeDecimal => {
  const { symbol, side, amount, baseAvailable, quoteAvailable } = order;
  if (!isPositive(amount)) throw invalidFormError($st('trade_error_input_quantity'));
  const quantity = parseAmountSupportTrading(amount, symbol, minSalePrice);
  // Purchases are paid in the quote coin. Sales need the coins themselves.
  const cost = side === 'buy' ? quantity.times(price) : quantity;
  const available = side === 'buy' ? quoteAvailable : baseAvailable;
  if (cost.greaterThan(available)) throw invalidFormError($st('trade_error_balance_not_enough'));
  return quantity;
};

interface StopLimitForm extends Order {
  /** Price that triggers the order, and its limit price. */
  trigger: string;
  price: string;
}

/** Throws the first error of the form. */
export const parseStopLimitRequest = (form: StopLimitForm): NonNullable<OrderRequest['stopLimitParam']> => {
  const { symbol, side, latest } = form;
  if (!isPositive(form.trigger)) throw invalidFormError($st('trailing_stop_limit_error_input_trigger_price'));
  if (!isPositive(form.price)) throw invalidFormError($st('trade_error_input_price'));
  if (!isPositive(latest)) throw invalidFormError($st('grid_error_no_price'));
  const stop = parsePriceSupportTrading(form.trigger, symbol);
  const limit = parsePriceSupportTrading(form.price, symbol);
  return {
    stop: stop.toFixed(),
    limit: limit.toFixed(),
    customParam: {
      base: symbol.base,
      quote: symbol.quote,
      side,
      type: ExchangeOrderType.stopLimit,
      // The market price. The order's own price is `limit`.
      price: new SafeDecimal(latest).toFixed(),
      amount: payableAmount(form, limit).toNumber(),
    },
  };
};

interface TrailingStopForm extends Order {
  /** Purchase price. For existing coins, the price from which the bot follows the market. */
  price: string;
  /** Percentage by which the price must fall from its highest value before the coins are sold. */
  trailingPercent: string;
}

/**
 * Sells coins when the price falls. With the side "buy", the bot buys them first; with "sell", it uses existing ones. Throws the
 * first error of the form.
 */
export const getTrailingStopRequest = (form: TrailingStopForm) => {
  const { symbol, side, trailingPercent } = form;
  if (!isPositive(form.price))
    throw invalidFormError(
      $st(side === 'buy' ? 'trade_error_input_price' : 'trade_error_input_trigger_price'),
    );
  const price = parsePriceSupportTrading(form.price, symbol);
  // Existing coins are only followed once the price has risen to `form.price`, so this can't be below the latest price.
  if (side === 'sell') checkTrigger(side, form.price, form.latest);
  checkTrailing(trailingPercent);
  const distance = fractionOf(trailingPercent);
  // If the market falls at once, the bot sells below `price` by this distance.
  const minSalePrice = price.times(new SafeDecimal(1).minus(distance));
  const amount = payableAmount(form, price, minSalePrice);
  const priceText = price.toFixed(symbol.precision);
  return {
    type: ExchangeOrderType.trailingStop,
    base: symbol.base,
    quote: symbol.quote,
    // "0" sells existing coins.
    buy: side === 'buy' ? priceText : '0',
    trigger: priceText,
    amount: amount.toFixed(symbol.amount),
    // The server requires this field and `loss_stop`, but the form has neither.
    tickerPrice: '0',
    // A fraction, despite its name.
    trailing_percentage: distance,
    loss_stop: '0',
  };
};
