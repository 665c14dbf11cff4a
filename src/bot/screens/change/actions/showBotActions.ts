import { $st } from '@/base/texts/translate';
import type { Action } from '@/bot/card/BotPresentation';
import { closeButtonOf } from '@/bot/change/close/closingSheet';
import { botOrders } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { botNameOf } from '@/bot/views/botName';
import { showActions } from '@/component/sheet/showActions';
import { report } from '@/network/report/analytics';

const moneyActions = new Set([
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
/** Actions that leave the bot as it is. */
const otherActions = new Set(['createAgain', 'reverse', 'share', 'chart', 'leader', 'rename', 'note']);

/** Groups in the order of the menu. */
const groupOf = ({ key, isFinal = false }: Action): number => {
  if (isFinal) return 3;
  if (moneyActions.has(key)) return 0;
  return otherActions.has(key) ? 2 : 1;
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
