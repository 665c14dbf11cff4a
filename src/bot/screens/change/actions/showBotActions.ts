import { $st } from '@/base/texts/translate';
import type { Action } from '@/bot/card/BotPresentation';
import { closeButtonOf } from '@/bot/change/close/closingNotes';
import { botOrders } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { botNameOf } from '@/bot/views/botName';
import { showActions } from '@/component/sheet/showActions';
import { report } from '@/network/report/analytics';

const moneyKeys = new Set([
  'add',
  'takeOut',
  'payOut',
  'margin',
  'reduce',
  'reinvest',
  'autoReinvest',
  'leftovers',
  'release',
  'sellNow',
]);
/** Actions that don't change how the bot trades. */
const generalKeys = new Set(['createAgain', 'reverse', 'share', 'chart', 'leader', 'rename', 'note']);

/** Position of the action's group in the menu: money, settings, general actions, and at last those that end the bot. */
const groupOf = ({ key, isFinal = false }: Action): number => {
  if (isFinal) return 3;
  if (moneyKeys.has(key)) return 0;
  return generalKeys.has(key) ? 2 : 1;
};

/** Opens a menu of actions in groups. They run with the bot's current version. */
export const showBotActions = (bot: ExchangeOrder, actions: readonly Action[]) => {
  if (bot.exchangeGroupOrder) report('ordergroup_more');
  const entries = actions.map((action) => ({
    ...action,
    group: groupOf(action),
    // "Close" alone could refer to the sheet.
    title: action.key === 'close' ? $st(closeButtonOf(bot)) : action.title,
    run: () => action.run(botOrders.get(bot.id) ?? bot),
  }));
  showActions(
    botNameOf(bot),
    entries.toSorted((a, b) => a.group - b.group),
  );
};
