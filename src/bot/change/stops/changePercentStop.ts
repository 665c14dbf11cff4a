import { $st } from '@/base/texts/translate';
import { GridStopType } from '@/base/trade/orderTypes';
import { changeSetting } from '@/bot/change/changeSetting';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { setMartingaleStopPrice } from '@/bot/change/portfolioSettings';
import type { Validation } from '@/bot/change/repeatValidation';
import { fractionOf } from '@/bot/create/formNumbers';
import { kindOf } from '@/bot/kinds/kinds';
import { pricedPairs } from '@/bot/live/botPrices';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { hasOtherStop, type PercentStops, percentStopsOf } from './percentStops';
import { seenStop } from './seenStops';
import { changeOrderTriggerPrices } from './triggerRequests';

/** Names of the stops in `setMartingaleStopPrice`. */
const namesOnSpot = {
  takeProfit: 'takeProfitPercentage',
  stopLoss: 'stopLossPercentage',
  unrealizedStopLoss: 'stopLossBaseUnrealizedProfit',
} as const;

/**
 * Sets the profit or loss in percent at which a bot closes. An empty percentage removes it. `problemNow` validates the percentage
 * again before sending.
 */
export const changePercentStop = defineBotChange({
  // Nothing is sent if another device has changed this stop since the form opened. Includes both kinds of stop-loss, as setting one
  // removes the other.
  ifUnchanged: (bot, side: keyof PercentStops) =>
    seenStop(bot, side === 'takeProfit' ? 'stop-profit' : 'stop-loss'),
  // Here, `bot` has only the id, the type and the pair. The full record is `bot.displayed`.
  run: (bot, side: keyof PercentStops, percent: string, problemNow: Validation['problemNow']) =>
    changeSetting(bot, {
      kind: side,
      choice: percent,
      send: (requested, requestId) => {
        const requestedFraction = requested && fractionOf(requested);
        // Only martingales on the spot market have a stop-loss for the current round. They have a request of their own.
        const isSpotMartingale = kindOf(bot.orderType)?.service.percentStopFormat === 'withRoundStop';
        if (isSpotMartingale)
          return setMartingaleStopPrice(
            bot.id,
            // The base coin. Required by the function, but not sent with percentages, which apply to the whole bot.
            bot.displayed.exchangeMTGOrder?.coins[0]?.base ?? bot.base,
            namesOnSpot[side],
            requestedFraction || null,
            requestId,
          );
        return changeOrderTriggerPrices(
          {
            orderId: bot.id,
            orderType: bot.orderType,
            priceType:
              side === 'takeProfit' ? ChangeTriggerPriceType.stopProfit : ChangeTriggerPriceType.stopLoss,
            triggerPrices: requestedFraction,
            stopType: GridStopType.profit_ratio,
          },
          requestId,
        );
      },
      isAlreadyApplied: (latest, requested) =>
        !hasOtherStop(latest, side) && Number(percentStopsOf(latest)?.[side] ?? '') === Number(requested),
      isStop: true,
      validation: percent ? { pairs: pricedPairs(bot.displayed), problemNow } : undefined,
      done: percent ? $st('word_saved') : $st('running_stop_removed'),
    }),
});
