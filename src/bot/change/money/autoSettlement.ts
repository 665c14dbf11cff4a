import { $st } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import { withoutPrecondition } from '@/bot/change/changeBot';
import { changeSetting } from '@/bot/change/changeSetting';
import { patchFSAAutoSettle } from '@/bot/change/portfolioSettings';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toBoolean } from '@/network/answer/fields';

/** Whether a coin-margined arbitrage sells its funding income every day, instead of keeping the coins. */
export const isAutoSettled = (bot: ExchangeOrder): boolean => toBoolean(botData(bot).auto_settlement);

/** Switches the daily sale of funding income on or off. */
export const changeFSAAutoSettleFlag = (bot: ExchangeOrder, isWanted: boolean) =>
  changeSetting(withoutPrecondition(bot, 'sets a switch to the state that the user chose'), {
    kind: 'autoSettlement',
    choice: { isWanted },
    send: (choice, requestId) => patchFSAAutoSettle(choice.isWanted, bot.id, requestId),
    isAlreadyApplied: (latest, choice) => isAutoSettled(latest) === choice.isWanted,
    done: $st(isWanted ? 'arbitrage_settle_on' : 'arbitrage_settle_off'),
    rejected: $st('fsa_auto_settle_profit_set_failed'),
  });
