import { GridStopType } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { changeSetting } from '@/bot/change/changeSetting';
import { defineBotChange } from '@/bot/change/defineBotChange';
import type { Validation } from '@/bot/change/repeatValidation';
import type { StopResult } from '@/bot/futuresGrid/stopEntry';
import { runningGridOf } from '@/bot/grid/runningGrid';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { GridOrder } from '@/bot/read/spotGridRecord';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { toNumberOrZero } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { seenStop } from './seenStops';
import { changeOrderTriggerPrices } from './triggerRequests';

// A spot grid buys and sells a coin at fixed price levels. It can wait for a trigger price before it starts, and ends when it
// reaches its take-profit or stop-loss.

const { triggerPrice, stopLoss } = ChangeTriggerPriceType;

/**
 * Grid record for sheets that edit the trigger price or a stop. In records of loan grids, the plain balances include the borrowed
 * coins, so they are replaced by those without.
 */
export const gridWithStopsOf = (order: ExchangeOrder): GridOrder | undefined => {
  const loanGrid =
    order.exchangeLoanGridOrder ?? order.exchangeLeverageGridOrder ?? order.exchangeLeverageShortGridOrder;
  return loanGrid
    ? { ...loanGrid, baseAmount: loanGrid.latestBaseAmount, quoteAmount: loanGrid.latestQuoteAmount }
    : runningGridOf(order);
};

/** Trigger price, take-profit or stop-loss in the bot's record. `stopType`: whether a stop is a price or a profit. */
const storedStopOf = (bot: ExchangeOrder, type: ChangeTriggerPriceType) => {
  const grid = gridWithStopsOf(bot);
  const { profit_stop_delay, loss_stop_delay } = botData(bot);
  if (type === triggerPrice) return { value: grid?.condition };
  // Older grids have price stops only.
  const newestGrid = bot.exchangeGridV5Order;
  if (type === stopLoss)
    return {
      value: grid?.stop,
      stopType: newestGrid?.loss_stop_type,
      delay: toNumberOrZero(loss_stop_delay),
    };
  return {
    // The record calls the take-profit "trailing".
    value: grid?.trailing,
    stopType: newestGrid?.profit_stop_type,
    delay: toNumberOrZero(profit_stop_delay),
  };
};

/**
 * Sets the trigger price, take-profit or stop-loss of a spot grid. An empty value removes it. `done`: message on success.
 * `problemNow` checks the stop again before it is sent.
 */
export const changeGridStop = defineBotChange({
  // Nothing is sent if another device has changed this value since the form opened.
  ifUnchanged: (bot, type: ChangeTriggerPriceType) =>
    type === triggerPrice ? { triggerPrice: gridWithStopsOf(bot)?.condition } : seenStop(bot, type),
  run: (
    bot,
    type: ChangeTriggerPriceType,
    { stop_type: stopType, price, direction, delay }: Partial<StopResult>,
    done: string,
    problemNow: Validation['problemNow'],
  ) =>
    changeSetting(bot, {
      kind: type,
      // Named as `changeOrderTriggerPrices` expects it: `triggerPrices` is one price, also that of a stop.
      choice: { stopType, triggerPrices: price, stopDelay: delay },
      send: (requested, requestId) =>
        changeOrderTriggerPrices(
          { orderId: bot.id, orderType: bot.orderType, priceType: type, direction, ...requested },
          requestId,
        ),
      isAlreadyApplied: (latest, requested) => {
        const stored = storedStopOf(latest, type);
        const { value, stopType: storedType = GridStopType.price, delay: storedDelay = 0 } = stored;
        // The record doesn't show whether the bot has the value.
        if (value === undefined) return undefined;
        // An empty price counts as 0, like a removed stop in the record.
        if (!new SafeDecimal(requested.triggerPrices ?? '').equals(value)) return false;
        // A removed stop has no delay.
        if (!requested.triggerPrices) return true;
        // Values that the request omits stay as they are.
        const { stopType: requestedType = storedType, stopDelay = storedDelay } = requested;
        return storedType === requestedType && storedDelay === Number(stopDelay);
      },
      isStop: type !== triggerPrice,
      validation: price ? { pairs: [bot], problemNow } : undefined,
      done,
    }),
});
