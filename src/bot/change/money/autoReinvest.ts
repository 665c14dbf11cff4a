/*
 * Switches the automatic reinvestment of a grid's profit through `changeSetting`, which gets both
 * the request and the test that recognises the wanted state.
 */
import { $st } from '@/base/texts/translate';
import { switchProfitAutoReinvest } from '@/bot/change/botActions';
import { withoutPrecondition } from '@/bot/change/changeBot';
import { changeSetting } from '@/bot/change/changeSetting';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridSinceV4 } from '@/bot/read/newerGrids';

/** Turns on or off that a spot grid invests its profit by itself. */
export const changeAutoReinvest = (bot: ExchangeOrder, isOn: boolean) =>
  changeSetting(withoutPrecondition(bot, 'sets a switch to the state that the user chose'), {
    kind: 'autoReinvest',
    choice: { isOn },
    send: (requested, requestId) =>
      switchProfitAutoReinvest(
        { orderId: bot.id, orderType: bot.orderType, profit_auto_reinvest: requested.isOn },
        requestId,
      ),
    // For a bot that `gridSinceV4` doesn't recognise, the left side is undefined. It equals
    // neither true nor false, so the change doesn't count as applied.
    isAlreadyApplied: (latest, requested) => gridSinceV4(latest)?.profitAutoReinvest === requested.isOn,
    done: $st('trade_changed_success'),
  });
