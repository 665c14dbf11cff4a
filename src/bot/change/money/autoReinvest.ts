import { $st } from '@/base/texts/translate';
import { switchProfitAutoReinvest } from '@/bot/change/botActions';
import { changeSetting } from '@/bot/change/changeSetting';
import { expectBotUnchanged, type InitialBot } from '@/bot/change/readBot';
import { gridSinceV4 } from '@/bot/read/newerGrids';

/** Turns on or off that a spot grid invests its profit by itself. */
export const changeAutoReinvest = (bot: InitialBot, isOn: boolean) =>
  changeSetting(bot, {
    kind: 'autoReinvest',
    choice: { isOn },
    precondition: expectBotUnchanged(bot),
    send: (requested, requestId) =>
      switchProfitAutoReinvest(
        { orderId: bot.id, orderType: bot.orderType, profit_auto_reinvest: requested.isOn },
        requestId,
      ),
    isAlreadyApplied: (latest, requested) => gridSinceV4(latest)?.profitAutoReinvest === requested.isOn,
    done: $st('trade_changed_success'),
  });
