/*
 * Puts together what can be done to a bot in its current state, and finds the action that a tip
 * leads to. `actionsOf` first settles the cases with a list of their own (copies, kinds that
 * supply everything, ended bots) and then builds the list of a running bot, where the order
 * decides what its card shows. The small builders return an empty list if their action doesn't
 * apply, so they can simply be spread into the result. Actions that trade are wrapped in a
 * maintenance check that runs at the tap, not when the list is built.
 */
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
import type { Action, Tip } from '@/bot/card/BotFace';
import { isLed, publicPageOf } from '@/bot/card/pageOfBot';
import { moneyOf } from '@/bot/change/money/moneyOf';
import { isHeldBack } from '@/bot/change/start/quicken';
import { canRecover, giveUpBot, recoverBot } from '@/bot/change/start/startAgain';
import { canReverse } from '@/bot/create/reversedGrid';
import { OrderUtils } from '@/bot/read/botSymbols';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { showClose, showLeaderRange, showMoney, showNote, showRename } from '@/bot/screens/change/openers';
import { gotoOrderShareProImp } from '@/bot/screens/share/gotoOrderShareProImp';
import { AlertOb } from '@/component/alert/AlertOb';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { openPair } from '@/market/views/pair/openPair';
import { report } from '@/network/report/analytics';
import type { Actions, Run } from './actionParts';
import { canCreateAgain, createAgain, createReverse } from './createAgain';
import { kindActions } from './kindActions';

/** These buy or sell at once. */
const trading = new Set([
  'add',
  'takeOut',
  'reduce',
  'adjust',
  'reinvest',
  'leverage',
  'resume',
  'startNow',
  'openRound',
  'basket',
  'quicken',
  'sellNow',
]);

/** While a pair of the bot is under maintenance, the user is told so instead. */
const whenTraded = (action: Action): Action => {
  // Other actions stay as they are: `payOut` and `margin`, for example, aren't in the set and skip
  // the check.
  if (!trading.has(action.key)) return action;
  const run: Run = (bot) => {
    // Looked up at the tap, so the check uses the state of the pairs at that moment. Pairs that
    // the catalogue doesn't have are left out.
    const pairs = OrderUtils.getOrderSymbols(bot).flatMap(
      ({ base, quote }) => SymbolDataProvider.getSymbol(base, quote) ?? [],
    );
    // One pair under maintenance is enough to hold back the action for the whole bot.
    const symbol = pairs.find(SymbolMaintainUtils.isMaintain);
    const isGroup = bot.exchangeGroupOrder !== undefined;
    // A true result means that the user has been told, and then the action doesn't run.
    if (!SymbolMaintainUtils.showMaintainSheetIfNeed({ symbol, $st, isGroup })) action.run(bot);
  };
  // A copy with the same key, so the action can still be found by it and the one passed in isn't
  // changed.
  return { ...action, run };
};

const giveUp: Run = (bot) =>
  AlertOb({
    title: $st('bot_give_up'),
    content: $st('bot_give_up_text'),
    okText: $st('bot_give_up'),
  }).subscribe((isSure) => {
    // Nothing is sent unless the user confirms.
    if (isSure) void giveUpBot(bot);
  });

const recover = (bot: ExchangeOrder): Actions =>
  canRecover(bot)
    ? [
        {
          key: 'recover',
          title: $st('bot_recover'),
          icon: RotateCcw,
          // Uses the bot that is passed in at the tap, which can be newer than the one the list
          // was built from.
          run: (stopped) => void recoverBot(stopped),
        },
        { key: 'giveUp', title: $st('bot_give_up'), icon: Trash2, isFinal: true, run: giveUp },
      ]
    : [];
const again = (bot: ExchangeOrder): Actions =>
  canCreateAgain(bot) ? [{ key: 'createAgain', title: $st('bot_again'), icon: Copy, run: createAgain }] : [];
const reverse = (bot: ExchangeOrder): Actions =>
  canReverse(bot)
    ? [{ key: 'reverse', title: $st('order_create_reverse'), icon: ArrowLeftRight, run: createReverse }]
    : [];

/** To the bot that this one was copied from. */
const leader = (bot: ExchangeOrder): Actions => {
  // Grids that lock their money have the same page.
  const { hmOrderId, hmOrderType = '', pageName: _name, ...from } = publicPageOf(bot) ?? {};
  // Without a public page, the fallback to an empty object leaves the id undefined, so there is no
  // action. `pageName` is taken out above to keep it from being passed on as a route parameter.
  if (!hmOrderId) return [];
  const run = () => {
    // Has to come before the navigation so that the measured time includes it.
    startTiming();
    navigate('BotFeedDetail', { hmOrderId, hmOrderType, ...from });
  };
  return [{ key: 'leader', title: $st('copy_leader'), icon: UserRound, run }];
};

/** To the chart of its pair, where it trades one only. */
const chart = (bot: ExchangeOrder): Actions => {
  // With two or more pairs, `pair` stays undefined. The symbol of a futures grid comes first, and
  // the catalogue is only asked if there is none.
  const pairs = OrderUtils.getOrderSymbols(bot);
  const [pair] = pairs.length === 1 ? pairs : [];
  const symbol =
    bot.exchangeGridV4FuturesOrder?.symbolForUI ??
    (pair && SymbolDataProvider.getSymbol(pair.base, pair.quote));
  if (!symbol) return [];
  const run = () => {
    startTiming();
    openPair(symbol);
  };
  return [{ key: 'chart', title: $st('bot_chart'), icon: ChartCandlestick, run }];
};

/** These move money between a bot and the account. */
const ofAccount = new Set(['add', 'takeOut', 'payOut']);

/** All that can be done to a bot as it stands now. The first two stand on its card, all of them under "more". */
export const actionsOf = (bot: ExchangeOrder, isHeld = isHeldBack(bot)): Actions => {
  // What a copy runs does what its leader does. The copy itself can be changed and closed.
  if (isLed(bot)) return [...again(bot), ...chart(bot)];
  const kind = kindActions(bot.orderType);
  // Such a kind decides on its whole list, so nothing from below is added, not even sharing,
  // renaming or closing.
  if (kind?.all) return kind.all(bot);
  const share: Action = {
    key: 'share',
    title: $st('common_share'),
    icon: Share,
    // Only shares of bots that follow another are reported.
    run: (latest) => {
      if (isFollow(latest)) report(`fw_sig_share_${latest.orderType}`, { from: 'copyBot' });
      gotoOrderShareProImp(latest);
    },
  };
  const words: Actions = [
    { key: 'rename', title: $st('bot_rename'), icon: Pencil, run: showRename },
    ...(kind?.hasNote ? [{ key: 'note', title: $st('word_note'), icon: StickyNote, run: showNote }] : []),
  ];
  // An ended bot gets neither the actions of its kind nor the one for closing. Recovering comes
  // first so that it is on the card when it is possible.
  if (!bot.isRunning)
    return [...recover(bot), ...again(bot), share, ...chart(bot), ...leader(bot), ...reverse(bot), ...words];
  // The strategies of a leading bot share its money.
  const own = (kind?.own?.(bot, isHeld) ?? []).filter(
    ({ key }) => !bot.copy_bot_order_id || !ofAccount.has(key),
  );
  // The first action is split off so that closing can be put in second place, which is still on
  // the card. From `add`, `takeOut` and `adjust`, the list becomes `add`, `close`, `takeOut`,
  // `adjust` and then the general ones. If the kind has no actions, closing comes first.
  const [first, ...others] = own.map(whenTraded);
  // Only an explicit `false` from `canClose` hides closing: a kind without this function can be
  // closed.
  return [
    ...(first ? [first] : []),
    ...(kind?.canClose?.(bot) === false
      ? []
      : [{ key: 'close', title: $st('bot_close'), icon: Power, isFinal: true, run: showClose }]),
    ...others,
    ...again(bot),
    ...reverse(bot),
    share,
    ...chart(bot),
    ...leader(bot),
    ...words,
  ];
};

/** Where a tip leads. What follows a leader out of its range is only moved. */
export const helpOf = (bot: ExchangeOrder, { action: tip, leader: move, range }: Tip): Run | undefined => {
  // No action has the key `leaderRange`. It is a variant of `adjust`, and the bot must offer that
  // one for the tip to lead anywhere.
  const key = tip === 'leaderRange' ? 'adjust' : tip;
  // Searching the finished list means that a tip can't offer what the bot doesn't allow now, such
  // as adding money after it has ended.
  const help = actionsOf(bot).find((action) => action.key === key);
  if (!help) return undefined;
  // The new `run` replaces one that was already wrapped, so it has to be wrapped again or the
  // maintenance check would be lost. A range takes precedence over a move of money.
  if (range) return whenTraded({ ...help, run: (latest) => showLeaderRange(latest, range) }).run;
  if (move && moneyOf(bot)) {
    // Every key except `add` counts as taking money out.
    const direction = key === 'add' ? 'in' : 'out';
    return whenTraded({ ...help, run: (latest) => showMoney(latest, { direction, leader: move }) }).run;
  }
  // Compares the tip and not the key, because `leaderRange` also has the key `adjust` but must not
  // use `whenOut`. `help.run` needs no wrapping here, as `actionsOf` has done that where it
  // applies.
  return (tip === 'adjust' ? kindActions(bot.orderType)?.whenOut : undefined) ?? help.run;
};
