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
  /** A single price, despite the name. For stops in percent, the return as a fraction instead. Empty to remove the trigger. */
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

/** Writes 1e-7 as "0.0000001". Empty without a price. */
const withoutExponent = (price?: string) => (price ? FormatNumStr(price) : '');

/** Trigger price and limit prices of a futures grid. Other bots have no limit prices, and close at the market price. */
const futuresGridPrices = ({
  triggerPrices: triggerPrice,
  highTriggerPrices: highTriggerPrice,
  limitPrice,
  limitHighPrice,
  trend,
}: TriggerChange): Fields => ({
  value: withoutExponent(triggerPrice),
  // `null` removes the previous limit.
  limit_price: (triggerPrice && withoutExponent(limitPrice)) || null,
  ...(trend === GridFuturesTrend.no_trend && {
    limit_high_price: (highTriggerPrice && withoutExponent(limitHighPrice)) || null,
  }),
});

/** The changed setting as the service of the bot type expects it. */
const entryOf = (triggerChange: TriggerChange): Fields => {
  const { orderType, direction, triggerPrices, stopDelay } = triggerChange;
  const service = kindOf(orderType)?.service;
  return triggerEntry(
    {
      type: triggerChange.priceType,
      stopType: triggerChange.stopType,
      direction: direction ? Number(direction) : undefined,
      highPrice: withoutExponent(triggerChange.highTriggerPrices),
      delay: service?.takesNumbers && stopDelay !== undefined ? Number(stopDelay) : stopDelay,
      lossStopSellModel: triggerChange.lossStopSellModel,
      profitStopSellModel: triggerChange.profitStopSellModel,
    },
    // The forms of other bots never write exponents, so their price is sent as it is.
    service?.hasStopLimitPrices ? futuresGridPrices(triggerChange) : { price: triggerPrices },
  );
};

/** Sets or removes the trigger price, take-profit or stop-loss of a bot. */
export const changeOrderTriggerPrices = (triggerChange: TriggerChange, requestId?: string) => {
  const { orderType, orderId } = triggerChange;
  const entry = entryOf(triggerChange);
  // Futures grids expect an object, other bots the list itself.
  const body = kindOf(orderType)?.service.hasStopLimitPrices ? { list: [entry] } : [entry];
  return sendChange(botUrl('triggerPrices', orderType, `${orderId}/trigger_price/`), body, {
    once: requestId,
  });
};

/** Like `changeOrderTriggerPrices`, but sends the fields of its argument unchanged, and to the newer service for all bot types. */
export const editOrderTriggerPrice = actOn('newerService', 'trigger_price');
