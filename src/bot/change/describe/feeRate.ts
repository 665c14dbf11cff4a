import { tap } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import { withoutPrecondition } from '@/bot/change/changeBot';
import { changeSetting } from '@/bot/change/changeSetting';
import { userDefineGridFeeRate } from '@/bot/create/checks/feeRateRequests';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toOptionalText } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Fee rate of a grid on another exchange, as a fraction. The user enters it, as these exchanges don't report their fees, and
 * profits are shown after fees. Undefined if it isn't set.
 */
export const feeRateOf = (bot: ExchangeOrder): string | undefined => toOptionalText(botData(bot).fee_rate);

/** Sets the fee rate of a grid on another exchange, given in percent. This doesn't change what the exchange charges. */
export const setFeeRate = (bot: ExchangeOrder, percent: string) =>
  changeSetting(withoutPrecondition(bot, 'replaces a rate that only the user knows'), {
    kind: 'feeRate',
    choice: new SafeDecimal(percent).div(100).toFixed(),
    send: (rate, requestId) => {
      // The rate is only used to calculate profits.
      const isSetAtExchange = false;
      return userDefineGridFeeRate(bot.id, isSetAtExchange, rate, requestId).pipe(
        tap((isSaved) => {
          if (!isSaved) throw new Error($st('grid_fee_rate_refused'));
        }),
      );
    },
    isAlreadyApplied: (latest, rate) => new SafeDecimal(feeRateOf(latest) ?? -1).equals(rate),
    done: $st('grid_fee_rate_done'),
  });
