import { GridFuturesTrend, GridStopType } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import type { OutcomeReporter } from '@/bot/change/changeBot';
import { changePrices } from '@/bot/change/changePrices';
import { defineBotChange } from '@/bot/change/defineBotChange';
import type { Validation } from '@/bot/change/repeatValidation';
import { type StopName, stopEntry, type StopResult } from '@/bot/futuresGrid/stopEntry';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { type Data, toOptionalText } from '@/network/answer/fields';
import type { Fields } from '@/network/request/requests';
import { stopEquals, warnIfStopDiffers } from './readBack';
import { seenStop } from './seenStops';

/**
 * Sets or removes the take-profit or stop-loss of a running grid. `problemNow` validates the stop again before it is sent, as the
 * price may have passed it since.
 */
export const changeStop = defineBotChange({
  // Values on which the change depends. It isn't sent if another device has changed them since the form opened.
  ifUnchanged: (bot, name: StopName) => {
    const { mode, trend = GridFuturesTrend.long } = bot.exchangeGridV4FuturesOrder ?? {};
    return { direction: { mode, trend }, ...seenStop(bot, name) };
  },
  run: async (
    bot,
    name: StopName,
    stop: StopResult,
    problemNow: Validation['problemNow'],
    onOutcome?: OutcomeReporter<Data>,
  ) => {
    // `seen`: what `ifUnchanged` has returned for the bot with which the form opened.
    const { base, quote, seen } = bot;
    const entry = stopEntry(name, stop, { base, quote, ...seen.direction });
    // A neutral grid has a lower and an upper stop-loss price, and needs only one of them.
    const isSet = stop.price !== '' || Boolean(stop.stopLossHigh);
    const outcome = await changePrices(bot, {
      kind: name,
      // Identifies the change if the user repeats it after a lost response.
      choice: entry,
      validation: isSet ? { pairs: [bot], problemNow } : undefined,
      createEntries: () => [entry],
      onOutcome,
    });
    if (outcome.status === 'accepted')
      warnIfStopDiffers(bot, (latest) => stopEquals(botData(latest), name, entry));
    return outcome;
  },
});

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
