import { $st } from '@/base/texts/translate';
import { GridStopType } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { changeSetting } from '@/bot/change/changeSetting';
import { defineBotChange } from '@/bot/change/defineBotChange';
import type { Validation } from '@/bot/change/repeatValidation';
import { lossAmount, lossAmountFieldValue, numberFieldValue } from '@/bot/create/formNumbers';
import { pricedPairs } from '@/bot/live/botPrices';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { seenStop } from './seenStops';
import { editOrderTriggerPrice } from './triggerRequests';

/**
 * A copy is a bot that repeats the trades of another trader. It closes at this profit or loss. Both are positive amounts of its
 * investment coin, and empty if not set.
 */
export interface CopyStops {
  takeProfit: string;
  stopLoss: string;
}
export type CopyStopSide = keyof CopyStops;

/** Empty object if the record contains neither amount: whether the copy has stops is then unknown. */
export const copyStopsOf = (bot: ExchangeOrder): Partial<CopyStops> => {
  const { profit_stop_amount, loss_stop_amount } = botData(bot);
  if (profit_stop_amount === undefined && loss_stop_amount === undefined) return {};
  return {
    takeProfit: numberFieldValue(profit_stop_amount),
    stopLoss: lossAmountFieldValue(loss_stop_amount),
  };
};

/** Sets the take-profit or stop-loss of a copy. An empty amount removes it. `problemNow` validates it again before sending. */
export const changeCopyStop = defineBotChange({
  ifUnchanged: (bot, side: CopyStopSide) =>
    seenStop(bot, side === 'takeProfit' ? 'stop-profit' : 'stop-loss'),
  run: (bot, side: CopyStopSide, amount: string, problemNow: Validation['problemNow']) =>
    changeSetting(bot, {
      kind: side,
      choice: amount,
      send: (requested, requestId) =>
        editOrderTriggerPrice(
          {
            orderId: bot.id,
            orderType: bot.orderType,
            list: [
              {
                type:
                  side === 'takeProfit' ? ChangeTriggerPriceType.stopProfit : ChangeTriggerPriceType.stopLoss,
                stop_type: GridStopType.profit_amount,
                // Losses are negative: a positive amount would end the copy at once.
                value: side === 'takeProfit' ? requested : lossAmount(requested),
              },
            ],
          },
          requestId,
        ),
      isAlreadyApplied: (latest, requested) => {
        const stop = copyStopsOf(latest)[side];
        return stop === undefined ? undefined : Number(stop) === Number(requested);
      },
      // Loads the bot again afterwards, and warns if the server has stored another stop.
      isStop: true,
      validation: amount ? { pairs: pricedPairs(bot.displayed), problemNow } : undefined,
      done: amount ? $st('word_saved') : $st('running_stop_removed'),
    }),
});
