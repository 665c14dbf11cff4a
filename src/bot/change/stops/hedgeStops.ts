import { GridFuturesTrend, GridStopType, isPriceStop } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { changeBot, type OutcomeReporter } from '@/bot/change/changeBot';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { createDirectionCheck } from '@/bot/change/position/triggers';
import { repeatValidation, type Validation } from '@/bot/change/repeatValidation';
import { requireLatestPrice, triggerDirection } from '@/bot/change/requestPrices';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { stopEntry, type StopResult } from '@/bot/futuresGrid/stopEntry';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { type Data, toRecordOrEmpty } from '@/network/answer/fields';
import { hasStop, warnIfStopDiffers } from './readBack';
import { seenStop } from './seenStops';

/** The part that a stop closes. A hedge is a bot with a long and a short futures grid: it can be one of these or the whole bot. */
export type HedgePart = 'all' | HedgeSide;

/** Whether a grid of a hedge is still running. */
export const isSideRunning = (bot: ExchangeOrder, side: HedgeSide): boolean =>
  bot.exchangeGridV4FuturesHedgeGridOrder?.[side]?.isRunning === true;

interface StopOfHedge {
  /** Take-profit or stop-loss, not a side of the hedge. */
  side: 'tp' | 'sl';
  of: HedgePart;
}

const recordOf = (bot: ExchangeOrder, part: HedgePart) =>
  toRecordOrEmpty(part === 'all' ? botData(bot) : botData(bot)[part]);

/**
 * Sets or removes the take-profit or stop-loss of a hedge, or of one of its grids. `problemNow` validates the form at the latest
 * prices, and returns an error text or undefined.
 */
export const changeHedgeStop = defineBotChange({
  // If another device has changed one of these values since the form opened, nothing is sent.
  ifUnchanged: (bot, { side: kind, of: part }: StopOfHedge) => ({
    ...seenStop(bot, kind === 'tp' ? 'stop-profit' : 'stop-loss', recordOf(bot, part)),
    status: part !== 'all' && isSideRunning(bot, part),
  }),
  run: async (
    bot,
    { side: kind, of: part }: StopOfHedge,
    stop: StopResult,
    problemNow: Validation['problemNow'],
    onOutcome?: OutcomeReporter<Data>,
  ) => {
    const name = kind === 'tp' ? ChangeTriggerPriceType.stopProfit : ChangeTriggerPriceType.stopLoss;
    // Hedges contain no neutral grids, the only ones that `stopEntry` treats differently. So "long" also works for a whole hedge.
    const trend = part === 'short' ? GridFuturesTrend.short : GridFuturesTrend.long;
    const { value, stop_delay } = stopEntry(name, stop, { ...bot, trend });
    // Hedges don't support limit prices.
    const stop_type = isPriceStop(stop.stop_type) ? GridStopType.price : stop.stop_type;
    const outcome = await changeBot(
      bot,
      `${name}/${part}`,
      stop,
      async (_, { check, send }) => {
        // An empty price removes the stop. Then there is nothing to validate, and `stop.direction` is undefined.
        if (stop.price) await check(repeatValidation({ pairs: [bot], problemNow }));
        // The server needs the direction in which the price has to move to the stop. For a single grid, the form has set it. The
        // stop of a whole hedge can be above or below the price, so its direction depends on the latest price.
        const canBeOnEitherSide = part === 'all' && stop.price !== '' && isPriceStop(stop.stop_type);
        if (canBeOnEitherSide) await check(createDirectionCheck(bot, stop.price));
        const sentDirection = canBeOnEitherSide
          ? triggerDirection(stop.price, requireLatestPrice(bot))
          : stop.direction;
        // 1 if the price has to rise to the stop, -1 if it has to fall. Also 1 if there is no direction, as for a removed stop.
        const direction = Number(sentDirection ?? 1);
        // The server calls the part of the hedge "trend".
        const entry = { trend: part, type: name, stop_type, value, direction, stop_delay };
        return send('trigger_price', { list: [entry] });
      },
      onOutcome,
    );
    if (outcome.status === 'accepted')
      warnIfStopDiffers(bot, (latest) => hasStop(recordOf(latest, part), name, { value }));
    return outcome;
  },
});
