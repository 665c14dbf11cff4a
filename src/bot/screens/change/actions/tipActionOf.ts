import type { Tip } from '@/bot/card/BotPresentation';
import { isClosing } from '@/bot/card/botState';
import { transferableFundsOf } from '@/bot/change/money/transferableFundsOf';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { showClose, showLeaderRange, showMoney } from '@/bot/screens/change/openers';
import type { ActionHandler } from './actionParts';
import { blockedByMaintenance } from './blockedByMaintenance';
import { botActionsFor } from './botActionsFor';
import { kindActions } from './kindActions';

/**
 * Action that resolves a tip on the bot's card, such as "add" for a low margin. Undefined if the bot doesn't have this action now.
 * If the leader of a copied bot has changed the range or the investment, the action opens with the leader's values.
 */
export const tipActionOf = (
  bot: ExchangeOrder,
  { action: key, leader: leaderTransfer, range }: Tip,
): ActionHandler | undefined => {
  // Bots that are closing have no such action. Only a tip offers it again, if they are stuck.
  if (key === 'close' && isClosing(bot)) return showClose;
  const matchingAction = botActionsFor(bot).find((action) => action.key === key);
  if (!matchingAction) return undefined;
  if (range)
    return blockedByMaintenance({ ...matchingAction, run: (latest) => showLeaderRange(latest, range) }).run;
  if (leaderTransfer && transferableFundsOf(bot)) {
    const direction = key === 'add' ? 'in' : 'out';
    return blockedByMaintenance({
      ...matchingAction,
      run: (latest) => showMoney(latest, { direction, leader: leaderTransfer }),
    }).run;
  }
  // Without a new range by the leader, "adjust" means that the price has left the range. Spot grids then offer more options.
  const onOutOfRange = key === 'adjust' ? kindActions(bot.orderType)?.onOutOfRange : undefined;
  return onOutOfRange ?? matchingAction.run;
};
