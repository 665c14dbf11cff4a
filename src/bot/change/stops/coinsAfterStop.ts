import { $st } from '@/base/texts/translate';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { setGridCloseSellModel } from '@/bot/change/botActions';
import { changeSetting } from '@/bot/change/changeSetting';
import { expectBotUnchanged, type InitialBot } from '@/bot/change/readBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { defineRecord, knownEnumValue } from '@/network/answer/fields';

/** What a spot grid does with its coins after each stop. Undefined if unknown. */
export interface CoinsAfterStop {
  takeProfit?: BotOrderCloseModel;
  stopLoss?: BotOrderCloseModel;
}

const readCoinsAfterStop = defineRecord({
  takeProfit: knownEnumValue(BotOrderCloseModel, 'close_sell_model_profit_stop'),
  stopLoss: knownEnumValue(BotOrderCloseModel, 'close_sell_model_loss_stop'),
});

/** Read from the bot's data, as all spot grids can have this setting, but only newer ones have it in their record. */
export const coinsAfterStopOf = (bot: ExchangeOrder): CoinsAfterStop => readCoinsAfterStop(botData(bot));

/** Changes what a running spot grid does with its coins after a stop. Omitted stops keep their setting. */
export const changeCoinsAfterStop = (bot: InitialBot, choice: CoinsAfterStop) =>
  changeSetting(bot, {
    kind: 'coinsAfterStop',
    choice,
    precondition: expectBotUnchanged(bot),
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
