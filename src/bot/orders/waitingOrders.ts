import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { OrderRequest } from '@/bot/create/createOrder';
import { fractionOf } from '@/bot/create/typed';
import { invalidForm } from '@/bot/invalidForm';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { parseAmountSupportTrading, parsePriceSupportTrading } from './parse';
import { checkTrailing, checkTrigger } from './smartTrade';

// Orders that wait for a price. Prices and amounts come as they were typed, and go out with the decimals of their pair.

interface Order {
  symbol: ExchangeSymbol;
  side: 'buy' | 'sell';
  amount: string;
  baseAvailable: Numeric;
  quoteAvailable: Numeric;
  /** What the pair trades at now; empty while that isn't known. */
  latest: Numeric;
}

/** The amount of an order that can be paid, and is neither too small nor too large. The exchange sees to its fee. */
const payableAmount = (order: Order, price: SafeDecimal, leastAt = price): SafeDecimal => {
  const { symbol, side, amount, baseAvailable, quoteAvailable } = order;
  if (!isPositive(amount)) throw invalidForm($st('trade_error_input_quantity'));
  const quantity = parseAmountSupportTrading(amount, symbol, leastAt);
  if (quantity.times(side === 'buy' ? price : 1).greaterThan(side === 'buy' ? quoteAvailable : baseAvailable))
    throw invalidForm($st('trade_error_balance_not_enough'));
  return quantity;
};

interface StopLimitForm extends Order {
  /** The price that places the order, and the one that it is then placed at. */
  trigger: string;
  price: string;
}

/** It throws what is wrong with the form. */
export const parseStopLimitRequest = (form: StopLimitForm): NonNullable<OrderRequest['stopLimitParam']> => {
  const { symbol, side, latest } = form;
  if (!isPositive(form.trigger)) throw invalidForm($st('trailing_stop_limit_error_input_trigger_price'));
  if (!isPositive(form.price)) throw invalidForm($st('trade_error_input_price'));
  if (!isPositive(latest)) throw invalidForm($st('grid_error_no_price'));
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
      price: new SafeDecimal(latest).toFixed(),
      amount: payableAmount(form, limit).toNumber(),
    },
  };
};

interface TrailingStopForm extends Order {
  /** What the coins are bought at, or, of coins that the user has, where the bot begins to follow the price. */
  price: string;
  /** How far the price must fall from its top before the coins are sold, in percent. */
  trailingPercent: string;
}

/** Buys, or takes coins that are there already, and sells them once the price falls. It throws what is wrong. */
export const getTrailingStopRequest = (form: TrailingStopForm) => {
  const { symbol, side, trailingPercent } = form;
  if (!isPositive(form.price))
    throw invalidForm($st(side === 'buy' ? 'trade_error_input_price' : 'trade_error_input_trigger_price'));
  const price = parsePriceSupportTrading(form.price, symbol);
  if (side === 'sell') checkTrigger(side, form.price, form.latest);
  checkTrailing(trailingPercent);
  const distance = fractionOf(trailingPercent);
  // The sale, at the lowest price that it can end with, must not be too small either.
  const amount = payableAmount(form, price, price.times(new SafeDecimal(1).minus(distance)));
  const text = price.toFixed(symbol.precision);
  return {
    type: ExchangeOrderType.trailingStop,
    base: symbol.base,
    quote: symbol.quote,
    buy: side === 'buy' ? text : '0',
    trigger: text,
    amount: amount.toFixed(symbol.amount),
    tickerPrice: '0',
    trailing_percentage: distance,
    loss_stop: '0',
  };
};
