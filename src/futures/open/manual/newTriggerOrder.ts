import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { findCreatedTrigger, type TriggerRequest } from '@/futures/orders/triggerChanges';
import { type TriggerForm, triggerRequestOf, type TriggerTerms } from '@/futures/orders/triggerForm';
import { tradeError } from '@/order/errors/tradeErrors';
import { type FutureUIOrderParams, orderSizeOf } from './futuresOrder';

/** A new trigger order with the user's input. */
export interface NewTriggerOrder {
  form: FutureUIOrderParams;
  trigger: Pick<TriggerForm, 'triggerPrice' | 'orderType' | 'priceType'> & {
    /** The trigger price is a suggestion from the order book, and follows it. */
    isPriceSuggested?: boolean;
  };
}

export const triggerTermsOf = ({ form, trigger }: NewTriggerOrder): TriggerTerms => {
  const { symbol, side, reduceOnly = false, positionMode, curPrice, markPrice } = form;
  if (!positionMode) throw tradeError('TRADE_ACCOUNT_NOT_READY');
  const position_side = CalculateUtils.getPositionSide(positionMode, reduceOnly, side);
  return {
    order: { symbol: symbol.symbol, side, position_side },
    symbolInfo: symbol,
    currentPrice: trigger.priceType === 'MARKPRICE' ? markPrice : curPrice,
    // A new order has no take-profit or stop-loss that must fit its price.
    exitOrders: [],
  };
};

/** The form of the order at another trigger price. If the user has entered a value, the amount in coins depends on the price. */
export const triggerFormAtPrice = ({ form, trigger }: NewTriggerOrder, triggerPrice: string): TriggerForm => {
  const price = trigger.orderType === 'LIMIT' ? form.price : triggerPrice;
  // `form` always describes a limit order, also if the trigger places a market order. So `price` determines the quantity.
  const amount = orderSizeOf({ ...form, price }).quantity.toFixed();
  return { ...trigger, triggerPrice, price: price ?? '', amount };
};

/**
 * Used to find an order after a lost response. The form's suggested prices follow the market, so the order may have been sent at
 * other prices than those of `order`. Returns a function that creates the request for other suggested prices, to compare it with an
 * order on the server. Prices that the user has entered stay. Undefined if the user has entered all prices.
 */
export const triggerRequestAtPrice = (order: NewTriggerOrder) => {
  const { form, trigger } = order;
  const isTriggerPriceSuggested = trigger.isPriceSuggested;
  const isLimitSuggested = trigger.orderType === 'LIMIT' && form.isPriceSuggested;
  if (!isTriggerPriceSuggested && !isLimitSuggested) return undefined;
  return (suggestedTriggerPrice: string, suggestedLimit = form.price): TriggerRequest => {
    const triggerPrice = isTriggerPriceSuggested ? suggestedTriggerPrice : trigger.triggerPrice;
    const price = isLimitSuggested ? suggestedLimit : form.price;
    const triggerForm = triggerFormAtPrice({ trigger, form: { ...form, price } }, triggerPrice);
    return triggerRequestOf(triggerForm, triggerTermsOf(order));
  };
};

/** Finds the trigger order of a form whose response was lost. */
export const findTriggerOfForm = (order: NewTriggerOrder, sent: SentRequest) => {
  const form = triggerFormAtPrice(order, order.trigger.triggerPrice);
  return findCreatedTrigger(
    triggerRequestOf(form, triggerTermsOf(order)),
    sent,
    triggerRequestAtPrice(order),
  );
};
