import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import ChartCandlestick from 'lucide-react-native/icons/chart-candlestick';
import Copy from 'lucide-react-native/icons/copy';
import Pencil from 'lucide-react-native/icons/pencil';
import Power from 'lucide-react-native/icons/power';
import RotateCcw from 'lucide-react-native/icons/rotate-ccw';
import Share from 'lucide-react-native/icons/share-2';
import StickyNote from 'lucide-react-native/icons/sticky-note';
import Trash2 from 'lucide-react-native/icons/trash-2';
import UserRound from 'lucide-react-native/icons/user-round';
import { navigate } from '@/base/route/navigation';
import { startTiming } from '@/base/route/navigationTiming';
import { $st } from '@/base/texts/translate';
import type { Action } from '@/bot/card/BotPresentation';
import { isClosing } from '@/bot/card/botState';
import { areRangesHidden, isCopiedStrategy, publicPageOf } from '@/bot/card/pageOfBot';
import { isBeyondOpeningLimit } from '@/bot/change/start/openingLimit';
import { abandonBot, recoverBot } from '@/bot/change/start/startAgain';
import { canReverse } from '@/bot/create/reversedGrid';
import { canRecover } from '@/bot/detail/endReason';
import { OrderUtils } from '@/bot/read/botSymbols';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { showClose, showNote, showRename } from '@/bot/screens/change/openers';
import { gotoOrderShareProImp } from '@/bot/screens/share/gotoOrderShareProImp';
import { AlertOb } from '@/component/alert/AlertOb';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { openPair } from '@/market/views/pair/openPair';
import { report } from '@/network/report/analytics';
import type { ActionHandler, Actions } from './actionParts';
import { blockedByMaintenance } from './blockedByMaintenance';
import { canCreateAgain, createAgain, createReverse } from './createAgain';
import { kindActions } from './kindActions';

// Some bots belong to another one, which holds their money: `copy_bot_order_id` is its id. It is either a copy bot, which copies
// all strategies of a lead trader, or the user's own lead bot, which others can copy.

const confirmAbandon: ActionHandler = (bot) =>
  AlertOb({
    title: $st('bot_give_up'),
    content: $st('bot_give_up_text'),
    okText: $st('bot_give_up'),
  }).subscribe((isConfirmed) => {
    if (isConfirmed) void abandonBot(bot);
  });

const recoveryActions = (bot: ExchangeOrder): Actions =>
  canRecover(bot)
    ? [
        {
          key: 'recover',
          title: $st('bot_recover'),
          icon: RotateCcw,
          run: (stopped) => void recoverBot(stopped),
        },
        { key: 'giveUp', title: $st('bot_give_up'), icon: Trash2, isFinal: true, run: confirmAbandon },
      ]
    : [];
const createAgainActions = (bot: ExchangeOrder): Actions =>
  canCreateAgain(bot) ? [{ key: 'createAgain', title: $st('bot_again'), icon: Copy, run: createAgain }] : [];
/** Not for copies whose leader hides the settings: the form would open without them. */
const reverseActions = (bot: ExchangeOrder): Actions =>
  canReverse(bot) && !areRangesHidden(bot)
    ? [{ key: 'reverse', title: $st('order_create_reverse'), icon: ArrowLeftRight, run: createReverse }]
    : [];

/** Opens the bot that this one follows, or the public page of a lending bot that follows none. */
const leaderActions = (bot: ExchangeOrder): Actions => {
  // `BotFeedDetail` shows all kinds of bots, so `pageName`, the name of a special page, is left out.
  const { hmOrderId, hmOrderType = '', pageName: _name, ...from } = publicPageOf(bot) ?? {};
  if (!hmOrderId) return [];
  const run = () => {
    startTiming();
    navigate('BotFeedDetail', { hmOrderId, hmOrderType, ...from });
  };
  const title = $st(hmOrderId === bot.id ? 'copy_public_page' : 'copy_leader');
  return [{ key: 'leader', title, icon: UserRound, run }];
};

/** Opens the chart of the pair, if there is only one. */
const chartActions = (bot: ExchangeOrder): Actions => {
  const pairs = OrderUtils.getOrderSymbols(bot);
  const [pair] = pairs.length === 1 ? pairs : [];
  const symbol = pair && SymbolDataProvider.getSymbol(pair.base, pair.quote);
  if (!symbol) return [];
  const run = () => {
    startTiming();
    openPair(symbol);
  };
  return [{ key: 'chart', title: $st('bot_chart'), icon: ChartCandlestick, run }];
};

/** Actions that transfer money between a bot and the account. A change of the leverage adds or returns margin. */
const transferActions = new Set(['add', 'takeOut', 'payOut', 'leftovers', 'margin', 'reduce', 'leverage']);

/**
 * All actions that are available for a bot. Cards show the first two as buttons, and the others in a menu. `isBeyondLimit`: the
 * price has passed the bot's opening limit, so the bot hasn't started yet.
 */
export const botActionsFor = (bot: ExchangeOrder, isBeyondLimit = isBeyondOpeningLimit(bot)): Actions => {
  // The bot belongs to a copy bot, which can only be changed and closed as a whole.
  if (isCopiedStrategy(bot)) return [...createAgainActions(bot), ...chartActions(bot)];
  const kind = kindActions(bot.orderType);
  if (kind?.replaceAll) return kind.replaceAll(bot);
  const share: Action = {
    key: 'share',
    title: $st('common_share'),
    icon: Share,
    run: (latest) => {
      if (isFollow(latest)) report(`fw_sig_share_${latest.orderType}`, { from: 'copyBot' });
      gotoOrderShareProImp(latest);
    },
  };
  const textActions: Actions = [
    { key: 'rename', title: $st('bot_rename'), icon: Pencil, run: showRename },
    ...(kind?.hasNote ? [{ key: 'note', title: $st('word_note'), icon: StickyNote, run: showNote }] : []),
  ];
  if (!bot.isRunning || isClosing(bot))
    return [
      ...recoveryActions(bot),
      ...createAgainActions(bot),
      share,
      ...chartActions(bot),
      ...leaderActions(bot),
      ...reverseActions(bot),
      ...textActions,
    ];
  // Bots of the user's own lead bot share its money, so they have no transfers of their own.
  const specificActions = (kind?.specificActions?.(bot, isBeyondLimit) ?? []).filter(
    ({ key }) => !bot.copy_bot_order_id || !transferActions.has(key),
  );
  // Closing comes second: cards show the first two actions as buttons.
  const [mainAction, ...otherActions] = specificActions.map(blockedByMaintenance);
  return [
    ...(mainAction ? [mainAction] : []),
    ...(kind?.canClose?.(bot) === false
      ? []
      : [{ key: 'close', title: $st('bot_close'), icon: Power, isFinal: true, run: showClose }]),
    ...otherActions,
    ...createAgainActions(bot),
    ...reverseActions(bot),
    share,
    ...chartActions(bot),
    ...leaderActions(bot),
    ...textActions,
  ];
};
