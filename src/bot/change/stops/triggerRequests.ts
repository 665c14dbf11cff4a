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

/** The changed setting as the server expects it, with these prices. */
const entryWith = (prices: Fields, triggerChange: TriggerChange): Fields => {
  const { orderType, direction, stopDelay } = triggerChange;
  const takesNumbers = kindOf(orderType)?.service.takesNumbers;
  return triggerEntry(
    {
      type: triggerChange.priceType,
      stopType: triggerChange.stopType,
      direction: direction ? Number(direction) : undefined,
      highPrice: withoutExponent(triggerChange.highTriggerPrices),
      delay: takesNumbers && stopDelay !== undefined ? Number(stopDelay) : stopDelay,
      lossStopSellModel: triggerChange.lossStopSellModel,
      profitStopSellModel: triggerChange.profitStopSellModel,
    },
    prices,
  );
};

const bodyOf = (triggerChange: TriggerChange) => {
  if (kindOf(triggerChange.orderType)?.service.triggerFormat === 'withLimitPrices')
    return { list: [entryWith(futuresGridPrices(triggerChange), triggerChange)] };
  // The forms of these bots never write exponents, so the price is sent as it is.
  return [entryWith({ price: triggerChange.triggerPrices }, triggerChange)];
};

/** Sets or removes the trigger price, take-profit or stop-loss of a bot. For copies of lead traders, see `editOrderTriggerPrice`. */
export const changeOrderTriggerPrices = (triggerChange: TriggerChange, requestId?: string) => {
  const { orderType, orderId } = triggerChange;
  return sendChange(botUrl('triggerPrices', orderType, `${orderId}/trigger_price/`), bodyOf(triggerChange), {
    once: requestId,
  });
};

/** Sets or removes a stop of a copy. The caller passes the request body, as the stops of copies are amounts instead of prices. */
export const editOrderTriggerPrice = actOn('newerService', 'trigger_price');
