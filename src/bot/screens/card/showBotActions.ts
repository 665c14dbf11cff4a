import { nameOfBot } from './botName';
import { botOrders } from '@/trade_api/live/botOrders';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { actionsOf } from '../change/actionsOf';
import { showActions } from './showActions';

/** Opens the list of all that can be done to a bot. What is chosen meets the bot as it stands by then. */
export const showBotActions = (bot: ExchangeOrder) =>
  showActions(
    nameOfBot(bot),
    actionsOf(bot).map(({ run, ...action }) => ({
      ...action,
      run: () => run(botOrders.get(bot.id) ?? bot),
    })),
  );
