import { $st } from '@/base/texts/translate';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { exitProblemAt } from '@/futures/exits/exitOrders';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { type TradeError, tradeError } from '@/order/errors/tradeErrors';
import { TradeValidator } from '@/order/submit/TradeValidator';
import type { KnownSides, WithoutUnknowns } from '@/order/terms';
import type { TriggerPriceType } from '@/order/triggerTerms';
import type { TriggerRequest } from './triggerChanges';
import type { FutureTriggerOrder } from './triggerOrder';

// A trigger order only enters the market once the last or mark price reaches its trigger price. This file validates the form for a
// new or edited trigger order, and creates the request from it.

/** Input of a trigger order form. */
export interface TriggerForm {
  /** Which price is compared with `triggerPrice`: the last or the mark price. */
  priceType: TriggerPriceType;
  triggerPrice: string;
  orderType: 'LIMIT' | 'MARKET_QTY';
  /** Limit price. */
  price: string;
  /** In the base coin. */
  amount: string;
}

export const toTriggerForm = (order: WithoutUnknowns<FutureTriggerOrder>): TriggerForm => ({
  priceType: order.trigger_price_type,
  triggerPrice: order.trigger_price ?? '',
  orderType: order.type === 'LIMIT' ? 'LIMIT' : 'MARKET_QTY',
  price: order.price ?? '',
  amount: order.amount ?? '',
});

/** Expected fill price. */
const tradePriceOf = ({ orderType, price, triggerPrice }: TriggerForm) =>
  orderType === 'LIMIT' ? price : triggerPrice;

const isMissing = (value?: Numeric) => !new SafeDecimal(value ?? 0).greaterThan(0);

/** Values that are not part of the form, but needed for its validation and the request. */
export interface TriggerTerms {
  order: Pick<FutureTriggerOrder, 'symbol'> & KnownSides;
  symbolInfo: ExchangeSymbol;
  /** Last or mark price, depending on the trigger. */
  currentPrice?: Numeric;
  /** Take-profit and stop-loss of the order. An order isn't accepted if one would trigger as soon as it is filled. */
  exitOrders: readonly FutureTriggerOrder[];
}

const checkAmount = (form: TriggerForm, { order, symbolInfo }: TriggerTerms): TradeError | undefined => {
  const quantity = new SafeDecimal(form.amount);
  const tradePrice = tradePriceOf(form);
  const reduceOnly = CalculateUtils.isClosePosition(order.side, order.position_side);
  if (form.orderType === 'LIMIT')
    return TradeValidator.validateLimitQty(quantity, symbolInfo, tradePrice, reduceOnly);
  return TradeValidator.getValidateMarketQty({
    value: quantity,
    symbol: symbolInfo,
    reduceOnly,
    investSide: 'base',
    tradePrice,
    // Only matters if the amount is a margin.
    leverage: 1,
  })?.error;
};

export const checkTriggerForm = (form: TriggerForm, terms: TriggerTerms): TradeError | undefined => {
  if (isMissing(terms.currentPrice)) return tradeError('TRADE_NO_CURRENT_PRICE');
  if (isMissing(form.triggerPrice)) return { code: 'MISSING', message: $st('tpsl_price_missing') };
  if (isMissing(tradePriceOf(form))) return tradeError('TRADE_NO_LIMIT_PRICE');
  if (isMissing(form.amount)) return tradeError('TRADE_NO_INVEST');
  return checkAmount(form, terms) ?? exitProblemAt(terms.exitOrders, tradePriceOf(form));
};

/** Requires `currentPrice`: without it, the direction of the trigger would be wrong. */
export const triggerRequestOf = (
  form: TriggerForm,
  { order, currentPrice }: TriggerTerms,
): TriggerRequest => ({
  symbol: order.symbol,
  side: order.side,
  position_side: order.position_side,
  type: form.orderType,
  trigger_price: form.triggerPrice,
  trigger_price_type: form.priceType,
  trigger_type: new SafeDecimal(form.triggerPrice).greaterThanOrEqualTo(currentPrice ?? 0)
    ? 'GREATER_EQUAL'
    : 'LESS_EQUAL',
  price: form.orderType === 'LIMIT' ? form.price : undefined,
  amount: form.amount,
});
