import { $st } from '@/base/texts/translate';
import { botOrders } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { nameOfBot } from '@/bot/views/botName';
import { showActions } from '@/component/sheet/showActions';
import { report } from '@/network/report/analytics';
import { actionsOf } from './actionsOf';

/** Opens the list of all that can be done to a bot. What is chosen meets the bot as it stands by then. */
export const showBotActions = (bot: ExchangeOrder) => {
  if (bot.exchangeGroupOrder) report('ordergroup_more');
  showActions(
    nameOfBot(bot),
    actionsOf(bot).map(({ run, ...action }) => ({
      ...action,
      // The sheet can be closed, too.
      title: action.key === 'close' ? $st('bot_close_confirm') : action.title,
      run: () => run(botOrders.get(bot.id) ?? bot),
    })),
  );
};
