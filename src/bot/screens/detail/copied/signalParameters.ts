import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import { unknownText } from '@/bot/card/figureTexts';
import { lossFieldValue, percentFieldValue } from '@/bot/create/formNumbers';
import type { ParameterRow } from '@/bot/detail/BotDetail';
import { signalOfBot } from '@/bot/orders/signalOfBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toBoolean } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { withSign } from '@/platform/device/isRTL';

/** Settings of a bot that follows the signals of an expert. They can't be changed while the bot runs. */
export const signalParameters = (bot: ExchangeOrder): ParameterRow[] => {
  const signal = signalOfBot(bot)?.name;
  const { compound, profit_stop_ratio, loss_stop_ratio } = botData(bot);
  // If only one of them is missing, it isn't set. Without both, the record doesn't contain the settings.
  const areStopsKnown = profit_stop_ratio !== undefined || loss_stop_ratio !== undefined;
  const stop = (sign: string, percent: string) => {
    if (!areStopsKnown) return unknownText;
    return percent
      ? withSign(sign, $num(new SafeDecimal(percent).div(100), { style: 'percent' }))
      : $st('not_set');
  };
  return [
    // The form for copying such a bot only lists this row, which it finds by `about`. It has its own fields for the others.
    ...(signal
      ? [{ about: 'signal' as const, title: $st('smart_copy_choose_signal_title'), value: signal }]
      : []),
    {
      title: $st('copy_compound'),
      value:
        compound === undefined ? unknownText : $st(toBoolean(compound) ? 'copy_compound_yes' : 'word_no'),
    },
    { title: $st('trade_take_profit'), value: stop('+', percentFieldValue(profit_stop_ratio)) },
    { title: $st('trade_stop_loss'), value: stop('-', lossFieldValue(loss_stop_ratio)) },
  ];
};
