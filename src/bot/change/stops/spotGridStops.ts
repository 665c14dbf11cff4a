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

/** A trigger price, take-profit or stop-loss in the bot's record. */
interface StoredStop {
  /** A price, or a profit if `stopType` says so. 0 if not set, `undefined` if the record doesn't contain it. */
  level: number | undefined;
  stopType?: string;
  /** Seconds for which the price must stay beyond the stop. */
  delay?: number;
}

const storedStopOf = (bot: ExchangeOrder, type: ChangeTriggerPriceType): StoredStop => {
  const grid = gridWithStopsOf(bot);
  const { profit_stop_delay, loss_stop_delay } = botData(bot);
  // Older grids have price stops only.
  const newestGrid = bot.exchangeGridV5Order;
  if (type === triggerPrice) return { level: grid?.condition };
  if (type === stopLoss)
    return {
      level: grid?.stop,
      stopType: newestGrid?.loss_stop_type,
      delay: toNumberOrZero(loss_stop_delay),
    };
  return {
    // The record calls the take-profit "trailing".
    level: grid?.trailing,
    stopType: newestGrid?.profit_stop_type,
    delay: toNumberOrZero(profit_stop_delay),
  };
};

/** Pending requests are stored with a hash of these names, so don't rename them. */
interface RequestedStop {
  /** A single price or profit, despite the name. Empty to remove the stop. */
  triggerPrices?: string;
  /** Omitted to keep the current one, like `stopDelay`. */
  stopType?: string;
  stopDelay?: string;
}

/** Whether the bot has the requested stop. `undefined` if its record doesn't show that. */
const hasStop = (
  bot: ExchangeOrder,
  type: ChangeTriggerPriceType,
  { triggerPrices: level, stopType, stopDelay }: RequestedStop,
): boolean | undefined => {
  const stored = storedStopOf(bot, type);
  if (stored.level === undefined) return undefined;
  if (!level) return stored.level === 0;
  const hasLevel = new SafeDecimal(level).equals(stored.level);
  const hasType = stopType === undefined || stopType === (stored.stopType ?? GridStopType.price);
  const hasDelay = stopDelay === undefined || Number(stopDelay) === (stored.delay ?? 0);
  return hasLevel && hasType && hasDelay;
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
      choice: { stopType, triggerPrices: price, stopDelay: delay },
      send: (requested, requestId) =>
        changeOrderTriggerPrices(
          { orderId: bot.id, orderType: bot.orderType, priceType: type, direction, ...requested },
          requestId,
        ),
      isAlreadyApplied: (latest, requested: RequestedStop) => hasStop(latest, type, requested),
      isStop: type !== triggerPrice,
      validation: price ? { pairs: [bot], problemNow } : undefined,
      done,
    }),
});
