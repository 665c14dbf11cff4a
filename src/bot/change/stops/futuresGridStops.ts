import { GridFuturesTrend, GridStopType } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import type { OutcomeReporter } from '@/bot/change/changeBot';
import { changePrices } from '@/bot/change/changePrices';
import { defineBotChange } from '@/bot/change/readBot';
import type { Validation } from '@/bot/change/repeatValidation';
import { type StopName, stopEntry, type StopResult } from '@/bot/futuresGrid/stopEntry';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { type Data, toOptionalText } from '@/network/answer/fields';
import type { Fields } from '@/network/request/requests';
import { hasStop, warnIfStopDiffers } from './readBack';

/** The stop that a new one replaces. Its type demands each value that `StopResult` overwrites. */
export const stopOf = (
  { exchangeGridV4FuturesOrder: grid }: ExchangeOrder,
  name: StopName,
): Record<Exclude<keyof StopResult, 'direction'>, unknown> => {
  const isLoss = name === ChangeTriggerPriceType.stopLoss;
  return {
    stop_type: isLoss ? grid?.loss_stop_type : grid?.profit_stop_type,
    price: isLoss ? grid?.stop : grid?.trailing,
    stopLossHigh: isLoss && grid?.stopHigh,
    delay: isLoss ? grid?.lossStopDelay : grid?.profitStopDelay,
    limitPrice: isLoss ? grid?.loss_stop_limit_price : grid?.profit_stop_limit_price,
    limitHighPrice: isLoss && grid?.loss_stop_limit_high_price,
    lossStopSellModel: isLoss && grid?.loss_stop_sell_model,
    profitStopSellModel: !isLoss && grid?.profit_stop_sell_model,
  };
};

/**
 * Sets or removes the take-profit or stop-loss of a running grid. `problemNow` validates the stop again before it is sent, as the
 * price may have passed it since.
 */
export const changeStop = defineBotChange(
  (bot, name: StopName) => {
    const { mode, trend = GridFuturesTrend.long } = bot.exchangeGridV4FuturesOrder ?? {};
    const replacedStop = stopOf(bot, name);
    return {
      direction: { mode, trend },
      ...(name === ChangeTriggerPriceType.stopLoss
        ? { stopLoss: replacedStop }
        : { takeProfit: replacedStop }),
    };
  },
  async (
    bot,
    name: StopName,
    stop: StopResult,
    problemNow: Validation['problemNow'],
    onOutcome?: OutcomeReporter<Data>,
  ) => {
    const entry = stopEntry(name, stop, { ...bot, ...bot.seen.direction });
    // A neutral grid has a lower and an upper stop-loss price, and needs only one of them.
    const isSet = stop.price !== '' || Boolean(stop.stopLossHigh);
    const validation = isSet ? { pairs: [bot], problemNow } : undefined;
    const outcome = await changePrices(bot, name, entry, () => [entry], validation, onOutcome);
    if (outcome.status === 'accepted')
      warnIfStopDiffers(bot, (latest) => hasStop(botData(latest), name, entry));
    return outcome;
  },
);

/** Request entry that removes a stop. It keeps the type, as the server sent it. */
export const clearedStop = (bot: ExchangeOrder, name: StopName): Fields => ({
  type: name,
  stop_type:
    toOptionalText(
      botData(bot)[name === ChangeTriggerPriceType.stopLoss ? 'loss_stop_type' : 'profit_stop_type'],
    ) ?? GridStopType.price,
  value: '',
  ...(name === ChangeTriggerPriceType.stopLoss &&
    bot.exchangeGridV4FuturesOrder?.trend === GridFuturesTrend.no_trend && { stop_high_price: '' }),
});
