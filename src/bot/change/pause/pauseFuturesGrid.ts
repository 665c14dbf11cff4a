import type { Observable } from 'rxjs';
import { OrderInnerStatus, type ReceivedStopType } from '@/base/trade/orderTypes';
import { isPaused } from '@/bot/card/botState';
import { changeBot, type OutcomeReporter } from '@/bot/change/changeBot';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { fetchGridPreview, requirePriceText } from '@/bot/change/gridPreview';
import { requireLatestPrice } from '@/bot/change/requestPrices';
import { conflictingStops } from '@/bot/change/start/startFuturesGrid';
import { seenStops } from '@/bot/change/stops/seenStops';
import { parsePreview, useChangePreview } from '@/bot/change/useChangePreview';
import type { StopName } from '@/bot/futuresGrid/stopEntry';
import { PauseResumeType } from '@/bot/futuresGrid/terms';
import { isProfitStop, profitStops } from '@/bot/grid/stopKinds';
import { botWithProfit } from '@/bot/live/botsWithProfit';
import { profitSinceReinvesting } from '@/bot/profit/settledProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { verifyLivePrices } from '@/bot/verifyLivePrices';
import type { Data } from '@/network/answer/fields';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { FormatNumStr } from '@/network/number/NumberFormatter';
import type { Numeric } from '@/network/number/SafeDecimal';
import { omitEmptyFields } from '@/network/request/requests';

// A paused futures grid keeps its position, but doesn't trade. The user can pause it immediately, or plan a pause at a trigger
// price. This file previews a pause or its end, pauses a grid, cancels a planned pause, and resumes a paused grid.
//
// All these changes have the same kind, `pause`. `changeBot` treats a change as a retry if the last one of its kind had the same
// values. So a pause after a resume is a new change, not a retry of an earlier pause.

interface PauseCheckRequest {
  type: PauseResumeType;
  trigger_pause_price_up?: Numeric;
  trigger_pause_price_down?: Numeric;
}

/** Requests a preview of a pause or its end. Throws if the grid already has that state, or if the latest price is unknown. */
export const pauseResumeCheckAPI = (
  bot: Pick<ExchangeOrder, 'id' | 'innerStatus'>,
  { type, trigger_pause_price_up, trigger_pause_price_down }: PauseCheckRequest,
  latestPrice?: Numeric,
) => {
  const open_price = requirePriceText(latestPrice);
  const isAlreadyPaused = bot.innerStatus === OrderInnerStatus.paused;
  const isPausing = type === PauseResumeType.pause;
  if (isAlreadyPaused === isPausing)
    // Local codes: -100 if the grid is already paused, -101 if it is running.
    throw { code: isPausing ? -100 : -101, message: 'Local: order status invalid' };
  return fetchGridPreview(
    bot.id,
    'pause_resume_check',
    omitEmptyFields({
      type,
      open_price,
      trigger_pause_price_up: FormatNumStr(trigger_pause_price_up),
      trigger_pause_price_down: FormatNumStr(trigger_pause_price_down),
    }),
    parsePreview,
  );
};

interface PausePrices {
  /** Trigger prices above and below the current price of the traded pair. */
  up?: string;
  down?: string;
}

/** Preview of the liquidation prices after pausing or resuming a grid. */
export const usePauseResumeCheckInfo = (
  bot: ExchangeOrder,
  { type, up, down }: PausePrices & { type: PauseResumeType },
) => {
  // Another device may have paused or resumed the grid already: then no request is needed.
  const isPossible = type === PauseResumeType.resume ? isPaused(bot) : !isPaused(bot);
  return useChangePreview(
    bot,
    'pause',
    isPossible ? { type, trigger_pause_price_up: up, trigger_pause_price_down: down } : undefined,
    (requested, latestPrice) => pauseResumeCheckAPI(bot, requested, latestPrice),
  );
};

interface Pause extends PausePrices {
  /** Whether stops remain active during the pause. Default: true. */
  keepsTakeProfit?: boolean;
  keepsStopLoss?: boolean;
}

const pausePricesOf = ({ exchangeGridV4FuturesOrder: grid }: ExchangeOrder) => ({
  pausePrice: [grid?.trigger_pause_price_up, grid?.trigger_pause_price_down],
});

/** Pauses a grid, which keeps its position: immediately, or when the price reaches one of the trigger prices. */
export const pauseGrid = defineBotChange({
  // New trigger prices replace the current ones, which another device may have changed since the user saw them.
  ifUnchanged: (bot, { up, down }: Pause = {}) => (up || down ? pausePricesOf(bot) : undefined),
  run: (bot, { up, down, ...activeStops }: Pause = {}, onOutcome?: OutcomeReporter<Data>) =>
    changeBot(
      bot,
      'pause',
      { ...activeStops, up: up || undefined, down: down || undefined },
      ({ up: high, down: low, keepsTakeProfit = true, keepsStopLoss = true }: Pause, { send }) =>
        send('pause', {
          is_pause_immediate: !high && !low,
          trigger_pause_price_up: NumberCommonUtils.formatterDecimalToStr(high),
          trigger_pause_price_down: NumberCommonUtils.formatterDecimalToStr(low),
          stop_profit_enabled: keepsTakeProfit,
          stop_loss_enabled: keepsStopLoss,
        }),
      onOutcome,
    ),
});

/** Removes the trigger prices for pausing. The server deletes values that are `null`. */
export const cancelPause = defineBotChange({
  ifUnchanged: pausePricesOf,
  run: (bot, onOutcome?: OutcomeReporter<Data>) =>
    changeBot(
      bot,
      'pause',
      // Not sent. Without a value of its own, this would count as a retry of another change of the kind `pause`.
      { isCalledOff: true },
      (_, { send }) =>
        send('pause', {
          is_pause_immediate: false,
          trigger_pause_price_up: null,
          trigger_pause_price_down: null,
          // The server requires these fields, although no pause is planned any more.
          stop_profit_enabled: true,
          stop_loss_enabled: true,
        }),
      onOutcome,
    ),
});

/**
 * Stops that would end a paused grid as soon as it trades again. Stops don't apply during a pause, so the price or the profit can
 * have passed them.
 */
const reachedStops = (bot: ExchangeOrder): StopName[] => {
  const grid = (botWithProfit(bot.id).read() ?? bot).exchangeGridV4FuturesOrder;
  if (!grid) return [];
  // The record calls the take-profit `trailing`, and the stop-loss `stop`. Each is 0 if the grid has none.
  const { trailing: takeProfit, stop: stopLoss, profit_stop_type, loss_stop_type } = grid;
  const { totalProfit, totalProfitPercent } = profitSinceReinvesting(grid);
  const profit = { amount: String(totalProfit), ratio: String(totalProfitPercent / 100) };
  /**
   * Profit in the unit of a stop: an amount, or a fraction of the investment. Stops can also be prices, which `conflictingStops`
   * checks. For these, this returns `NaN`, so that the comparisons below are false.
   */
  const currentProfitFor = (type: ReceivedStopType) =>
    isProfitStop(type) ? Number(profitStops[type].currentOf(profit)) : NaN;
  const isTakeProfitReached = takeProfit !== 0 && currentProfitFor(profit_stop_type) >= takeProfit;
  const isStopLossReached = stopLoss !== 0 && currentProfitFor(loss_stop_type) <= stopLoss;
  return [
    ...conflictingStops(bot, requireLatestPrice(bot)),
    ...(isTakeProfitReached ? [ChangeTriggerPriceType.stopProfit] : []),
    ...(isStopLossReached ? [ChangeTriggerPriceType.stopLoss] : []),
  ];
};

/** Resumes a grid. If stops would end it at once, `askEnd` gets their names, and asks whether to resume it anyway. */
export const resumeGrid = defineBotChange({
  ifUnchanged: seenStops,
  run: (
    bot,
    askEnd: (stops: readonly StopName[]) => Observable<boolean>,
    onOutcome?: OutcomeReporter<Data>,
  ) =>
    changeBot(
      bot,
      'pause',
      // Not sent, like `isCalledOff`.
      { isResumed: true },
      async (_, { check, send }) => {
        await check(() => verifyLivePrices([bot]));
        await check(() => {
          const stops = reachedStops(bot.displayed);
          return stops.length === 0 || { about: stops.join(), ask: () => askEnd(stops) };
        });
        return send('resume');
      },
      onOutcome,
    ),
});
