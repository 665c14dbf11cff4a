import { GridFuturesTrend, GridStopType } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import type { OutcomeReporter } from '@/bot/change/changeBot';
import { changePrices } from '@/bot/change/changePrices';
import type { InitialBot } from '@/bot/change/readBot';
import type { Validation } from '@/bot/change/repeatValidation';
import { type StopName, stopEntry, type StopResult } from '@/bot/futuresGrid/stopEntry';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { ChangeTriggerPriceType } from '@/bot/terms';
import type { Data } from '@/network/answer/fields';
import type { Fields } from '@/network/request/requests';
import { hasStop, warnIfStopDiffers } from './readBack';

/**
 * Sets or removes the take-profit or stop-loss of a running grid. `problemNow` validates the stop again before it is sent, as the
 * price may have passed it since.
 */
export const changeStop = async (
  bot: InitialBot,
  name: StopName,
  stop: StopResult,
  problemNow: Validation['problemNow'],
  onOutcome?: OutcomeReporter<Data>,
) => {
  const { mode, trend = GridFuturesTrend.long } = bot.exchangeGridV4FuturesOrder ?? {};
  const entry = stopEntry(name, stop, { ...bot, mode, trend });
  // A neutral grid has a lower and an upper stop-loss price, and needs only one of them.
  const isSet = stop.price !== '' || Boolean(stop.stopLossHigh);
  const validation = isSet ? { pairs: [bot], problemNow } : undefined;
  const outcome = await changePrices(bot, name, entry, () => [entry], validation, onOutcome);
  if (outcome.status === 'accepted')
    warnIfStopDiffers(bot, (latest) => hasStop(botData(latest), name, entry));
  return outcome;
};

/** Request entry that removes a stop without changing its type. */
export const clearedStop = ({ exchangeGridV4FuturesOrder: grid }: ExchangeOrder, name: StopName): Fields => ({
  type: name,
  stop_type:
    (name === ChangeTriggerPriceType.stopLoss ? grid?.loss_stop_type : grid?.profit_stop_type) ??
    GridStopType.price,
  value: '',
  ...(name === ChangeTriggerPriceType.stopLoss &&
    grid?.trend === GridFuturesTrend.no_trend && { stop_high_price: '' }),
});
