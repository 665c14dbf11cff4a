import { $st } from '@/base/texts/translate';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { setGridCloseSellModel } from '@/bot/change/botActions';
import { withoutPrecondition } from '@/bot/change/changeBot';
import { changeSetting } from '@/bot/change/changeSetting';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { defineRecord, knownEnumValue } from '@/network/answer/fields';

/** What a spot grid does with its coins after each stop. Undefined if unknown. */
export interface CoinsAfterStop {
  takeProfit?: BotOrderCloseModel;
  stopLoss?: BotOrderCloseModel;
}

/** All kinds of spot grids have these fields. */
const readCoinsAfterStop = defineRecord({
  takeProfit: knownEnumValue(BotOrderCloseModel, 'close_sell_model_profit_stop'),
  stopLoss: knownEnumValue(BotOrderCloseModel, 'close_sell_model_loss_stop'),
});
export const coinsAfterStopOf = (bot: ExchangeOrder): CoinsAfterStop => readCoinsAfterStop(botData(bot));

/** Changes what a running spot grid does with its coins after a stop. Omitted stops keep their setting. */
export const changeCoinsAfterStop = (bot: ExchangeOrder, choice: CoinsAfterStop) =>
  changeSetting(withoutPrecondition(bot, 'omitted stops keep their setting'), {
    kind: 'coinsAfterStop',
    choice,
    send: ({ takeProfit, stopLoss }, requestId) =>
      setGridCloseSellModel(
        {
          orderId: bot.id,
          orderType: bot.orderType,
          close_sell_model_profit_stop: takeProfit,
          close_sell_model_loss_stop: stopLoss,
        },
        requestId,
      ),
    isAlreadyApplied: (latest, { takeProfit, stopLoss }) => {
      const stored = coinsAfterStopOf(latest);
      return (!takeProfit || takeProfit === stored.takeProfit) && (!stopLoss || stopLoss === stored.stopLoss);
    },
    done: $st('trade_changed_success'),
  });
