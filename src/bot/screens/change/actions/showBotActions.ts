import { $st } from '@/base/texts/translate';
import { closeButtonOf } from '@/bot/change/close/closeTerms';
import { botOrders } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { botNameOf } from '@/bot/views/botName';
import { showActions } from '@/component/sheet/showActions';
import { report } from '@/network/report/analytics';
import { botActionsFor } from './botActionsFor';

/** Opens the menu with all actions. They run with the bot's current version. */
export const showBotActions = (bot: ExchangeOrder) => {
  if (bot.exchangeGroupOrder) report('ordergroup_more');
  showActions(
    botNameOf(bot),
    botActionsFor(bot).map(({ run, ...action }) => ({
      ...action,
      // "Close" alone could refer to the sheet.
      title: action.key === 'close' ? $st(closeButtonOf(bot)) : action.title,
      run: () => run(botOrders.get(bot.id) ?? bot),
    })),
  );
};
