import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { actOn, type BotOrderReference } from '@/bot/change/botActions';
import { botUrl } from '@/bot/kinds/botPaths';
import { kindOf } from '@/bot/kinds/kinds';
import type { ChangeTriggerPriceType } from '@/bot/terms';
import { FormatNumStr } from '@/network/number/NumberFormatter';
import { type Fields, sendChange } from '@/network/request/requests';
import { triggerEntry } from './triggerEntry';

// Requests that set or remove the prices at which a bot starts (trigger price) or closes by itself (take-profit, stop-loss).

export interface TriggerChange extends BotOrderReference {
  priceType: ChangeTriggerPriceType;
  /** Direction in which the price must move to the trigger price: "1" up, "-1" down. */
  direction?: string;
  /** Trigger price. For stops in percent, the return as a fraction. Empty to remove the stop. */
  triggerPrices?: string;
  /** Upper stop-loss of a neutral grid. */
  highTriggerPrices?: string;
  /** Limit price of the order that closes the bot at `triggerPrices`. Empty for a market order. */
  limitPrice?: string;
  /** Limit price of the order that closes the bot at `highTriggerPrices`. */
  limitHighPrice?: string;
  /** A `GridFuturesTrend`. */
  trend?: string;
  /** Seconds for which the price must stay beyond the trigger price. */
  stopDelay?: string | number;
  /** Unit of `triggerPrices`: a `GridStopType`. */
  stopType?: string;
  /** Payout coins after the stop-loss and the take-profit, see `StopSellModel`. */
  lossStopSellModel?: string;
  profitStopSellModel?: string;
}

/** Writes small prices such as 1e-7 without an exponent. An empty price removes the trigger. */
const priceText = (price?: string) => (price ? FormatNumStr(price) : '');

/** The changed setting as the service of the bot type expects it. */
const entryOf = (triggerChange: TriggerChange): Fields => {
  const { orderType, priceType, direction, triggerPrices, highTriggerPrices, stopDelay } = triggerChange;
  const service = kindOf(orderType)?.service;
  // Only services with `usesFuturesGridFormat` accept limit prices. They call the trigger price `value`, others `price`.
  const futuresGridPrices = {
    value: priceText(triggerPrices),
    // `null` removes the previous limit.
    limit_price: (triggerPrices && priceText(triggerChange.limitPrice)) || null,
    ...(triggerChange.trend === GridFuturesTrend.no_trend && {
      limit_high_price: (highTriggerPrices && priceText(triggerChange.limitHighPrice)) || null,
    }),
  };
  return triggerEntry(
    {
      ...triggerChange,
      type: priceType,
      direction: direction ? Number(direction) : undefined,
      highPrice: priceText(highTriggerPrices),
      delay: service?.takesNumbers && stopDelay !== undefined ? Number(stopDelay) : stopDelay,
    },
    service?.usesFuturesGridFormat ? futuresGridPrices : { price: triggerPrices },
  );
};

/** Sets or removes the trigger price, take-profit or stop-loss of a bot. */
export const changeOrderTriggerPrices = (triggerChange: TriggerChange, requestId?: string) => {
  const { orderType, orderId } = triggerChange;
  const entry = entryOf(triggerChange);
  // Services with limit prices expect an object, others the list itself.
  const body = kindOf(orderType)?.service.usesFuturesGridFormat ? { list: [entry] } : [entry];
  return sendChange(botUrl('trigger_price', orderType, `${orderId}/trigger_price/`), body, {
    once: requestId,
  });
};

/** Like `changeOrderTriggerPrices`, but the caller provides the entries in the format of the newer service. */
export const editOrderTriggerPrice = actOn('pages', 'trigger_price');
