import { GridFuturesTrend, GridStopType, isPriceStop } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { changeBot, type OutcomeReporter } from '@/bot/change/changeBot';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { createDirectionCheck } from '@/bot/change/position/triggers';
import { repeatValidation, type Validation } from '@/bot/change/repeatValidation';
import { requireLatestPrice, triggerDirection } from '@/bot/change/requestPrices';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { stopEntry, type StopName, type StopResult } from '@/bot/futuresGrid/stopEntry';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { mustStayTrue } from '@/change/createChangeDefiner';
import { type Data, toRecordOrEmpty } from '@/network/answer/fields';
import { stopEquals, warnIfStopDiffers } from './readBack';
import { seenStop } from './seenStops';

/** The part that a stop closes. A hedge is a bot with a long and a short futures grid: it can be one of these or the whole bot. */
export type HedgePart = 'all' | HedgeSide;

/** Whether a grid of a hedge is still running. */
export const isSideRunning = (bot: ExchangeOrder, side: HedgeSide): boolean =>
  bot.exchangeGridV4FuturesHedgeGridOrder?.[side]?.isRunning === true;

interface HedgeStop {
  name: StopName;
  part: HedgePart;
}

const recordOf = (bot: ExchangeOrder, part: HedgePart) =>
  toRecordOrEmpty(part === 'all' ? botData(bot) : botData(bot)[part]);

/** The stop of a whole hedge can be above or below the price, as a hedge can profit from both directions. */
const canBeOnEitherSide = (part: HedgePart, { price, stop_type }: StopResult): boolean =>
  part === 'all' && price !== '' && isPriceStop(stop_type);

/** Direction in which the price has to move to a stop: 1 is up, -1 is down. Throws if the current price is needed and unknown. */
const directionTo = (bot: { base: string; quote: string }, part: HedgePart, stop: StopResult): number => {
  if (canBeOnEitherSide(part, stop)) return Number(triggerDirection(stop.price, requireLatestPrice(bot)));
  // Set by the form, except for removed stops.
  return Number(stop.direction ?? 1);
};

/**
 * Sets or removes the take-profit or stop-loss of a hedge, or of one of its grids. `problemNow` validates the form at the latest
 * prices, and returns an error text or undefined.
 */
export const changeHedgeStop = defineBotChange({
  // If another device has changed one of these values since the form opened, nothing is sent.
  ifUnchanged: (bot, { name, part }: HedgeStop) => ({
    ...seenStop(bot, name, recordOf(bot, part)),
    status: part !== 'all' && mustStayTrue(isSideRunning(bot, part)),
  }),
  run: async (
    bot,
    { name, part }: HedgeStop,
    stop: StopResult,
    problemNow: Validation['problemNow'],
    onOutcome?: OutcomeReporter<Data>,
  ) => {
    // The trend only matters for neutral grids, which hedges don't contain.
    const { value, stop_delay } = stopEntry(name, stop, { ...bot, trend: GridFuturesTrend.long });
    // Hedges don't support limit prices.
    const stop_type = isPriceStop(stop.stop_type) ? GridStopType.price : stop.stop_type;
    const outcome = await changeBot(
      bot,
      `${name}/${part}`,
      stop,
      async (_, { check, send }) => {
        // An empty price removes the stop, so there is nothing to validate.
        if (stop.price) await check(repeatValidation({ pairs: [bot], problemNow }));
        if (canBeOnEitherSide(part, stop)) await check(createDirectionCheck(bot, stop.price));
        const direction = directionTo(bot, part, stop);
        // The server calls the part of the hedge "trend".
        const entry = { trend: part, type: name, stop_type, value, direction, stop_delay };
        return send('trigger_price', { list: [entry] });
      },
      onOutcome,
    );
    if (outcome.status === 'accepted')
      warnIfStopDiffers(bot, (latest) => stopEquals(recordOf(latest, part), name, { value }));
    return outcome;
  },
});
