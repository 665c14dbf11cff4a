/*
 * Builds the list of buttons offered for one bot in its present state. `actionsOf` is the entry: a
 * bot that no longer runs gets only general entries, while a running one also gets those of its
 * kind, which `ownActions` selects by order type. The functions per kind then look at the bot's
 * state, such as waiting or paused, and put together entries from small helpers that pair a key,
 * title and icon with a handler. Nothing is stored, so the list describes only the record passed
 * in. Handlers work on the bot they receive when pressed, not on the one the list was built from.
 */
import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import CircleMinus from 'lucide-react-native/icons/circle-minus';
import Copy from 'lucide-react-native/icons/copy';
import Gauge from 'lucide-react-native/icons/gauge';
import HandCoins from 'lucide-react-native/icons/hand-coins';
import Minus from 'lucide-react-native/icons/minus';
import MoveHorizontal from 'lucide-react-native/icons/move-horizontal';
import OctagonPause from 'lucide-react-native/icons/octagon-pause';
import Pause from 'lucide-react-native/icons/pause';
import Pencil from 'lucide-react-native/icons/pencil';
import Play from 'lucide-react-native/icons/play';
import Plus from 'lucide-react-native/icons/plus';
import Power from 'lucide-react-native/icons/power';
import Repeat from 'lucide-react-native/icons/repeat';
import Share from 'lucide-react-native/icons/share-2';
import Shield from 'lucide-react-native/icons/shield';
import StickyNote from 'lucide-react-native/icons/sticky-note';
import Target from 'lucide-react-native/icons/target';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import Wallet from 'lucide-react-native/icons/wallet';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { Action } from '@/bot/card/BotFace';
import { isPaused, isWaiting } from '@/bot/card/life';
import { interruptPosition } from '@/bot/change/closeRequest';
import { moneyOf } from '@/bot/change/moneyOf';
import { percentStopsOf } from '@/bot/change/percentStops';
import { canReverse } from '@/bot/change/reversedGrid';
import { openRound, pauseSpotGrid } from '@/bot/change/switches';
import { ChangeTriggerPriceType, MTGFuturesOpenManualStatus } from '@/trade_api/botTerms';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { closeBot } from '../card/closeBot';
import { shareBot } from '../card/shareBot';
import {
  ShowGridFuturesAPTrading,
  ShowGridFuturesProfitRelease,
  ShowGridFuturesResumePosition,
  ShowGridFuturesSLTPTradingSheet,
  showGridAPTrading,
  showGridFuturesStartNow,
  showGridOrderResume,
  showGridProfitRelease,
  showMarginSettingSheet,
  showReinvestmentSheet,
  showSpotGridStop,
  useGridFuturesEditTriggerPriceSheet as triggerPriceSheet,
} from '../running/openers';
import { canCreateAgain, createAgain, createReverse } from './createAgain';
import {
  showFuturesAdd,
  showFuturesPause,
  showFuturesReduce,
  showHedgeMoney,
  showLeverage,
  showMoney,
  showNote,
  showRename,
  showStopPercent,
} from './openers';

type Run = Action['run'];
type Actions = readonly Action[];
/**
 * Tell `showSpotGridStop` which of its three prices to edit, as one opener serves them all.
 */
const { stopLoss, stopProfit, triggerPrice } = ChangeTriggerPriceType;
const { gridV4, gridV5, gridV4Futures, gridV4FuturesHedgeGrid, order_group } = ExchangeOrderType;

const add = (run: Run): Action => ({ key: 'add', title: $st('bot_money_add'), icon: Plus, run });
const takeOut = (run: Run): Action => ({ key: 'takeOut', title: $st('bot_money_take'), icon: Minus, run });
/**
 * Has the same key as `takeOut`, so a list may contain only one of the two. Grids use this one and
 * the other kinds use `takeOut`.
 */
const payOut = (run: Run): Action => ({
  key: 'takeOut',
  title: $st('redeem_grid_profit'),
  icon: HandCoins,
  run,
});
const margin = (run: Run): Action => ({
  key: 'margin',
  title: $st('margin_setting_title'),
  icon: Wallet,
  run,
});
const adjust = (run: Run): Action => ({
  key: 'adjust',
  title: $st('running_adjust_title'),
  icon: MoveHorizontal,
  run,
});
const pause = (run: Run): Action => ({ key: 'pause', title: $st('bot_pause'), icon: Pause, run });
const resume = (run: Run): Action => ({
  key: 'resume',
  title: $st('running_resume_button'),
  icon: Play,
  run,
});
const trigger = (run: Run): Action => ({
  key: 'trigger',
  title: $st('running_trigger_title'),
  icon: Target,
  run,
});
/**
 * Returned as a pair to be spread into a list, gain first. Both parameters have the same type, so
 * swapped handlers would still compile.
 */
const stops = (onGain: Run, onLoss: Run): Actions => [
  { key: 'takeProfit', title: $st('running_stop_tp_title'), icon: TrendingUp, run: onGain },
  { key: 'stopLoss', title: $st('running_stop_sl_title'), icon: Shield, run: onLoss },
];

const ofFuturesGrid = (bot: ExchangeOrder): Actions => {
  // Built before the state is checked, because every state of the grid offers both stops.
  const ends = stops(
    (grid) => ShowGridFuturesSLTPTradingSheet(grid, { side: 'tp' }),
    (grid) => ShowGridFuturesSLTPTradingSheet(grid, { side: 'sl' }),
  );
  // Checked first, so a waiting grid gets no money entries. `triggerPriceSheet({ order })` returns
  // a function, hence the second call, which opens the sheet.
  if (isWaiting(bot))
    return [
      { key: 'startNow', title: $st('running_start_title'), icon: Play, run: showGridFuturesStartNow },
      trigger((order) => triggerPriceSheet({ order })()),
      ...ends,
    ];
  const money = [payOut(ShowGridFuturesProfitRelease), margin(showMarginSettingSheet)];
  // Comes before the check for a locked grid, so a paused grid can be resumed even if it is
  // locked.
  if (isPaused(bot)) return [resume(ShowGridFuturesResumePosition), ...money, ...ends];
  // The investment of a locked one stays what it is.
  if (bot.exchangeGridV4FuturesOrder?.locked_order) return [...money, ...ends];
  // The order matters: `actionsOf` moves the first entry, here "add", in front of "close", and the
  // rest follow after it.
  return [
    add(showFuturesAdd),
    ...money,
    { key: 'reduce', title: $st('bot_reduce_title'), icon: CircleMinus, run: showFuturesReduce },
    adjust(ShowGridFuturesAPTrading),
    { key: 'reinvest', title: $st('running_reinvest_title'), icon: Repeat, run: showReinvestmentSheet },
    { key: 'leverage', title: $st('bot_change_leverage'), icon: Gauge, run: showLeverage },
    ...ends,
    pause(showFuturesPause),
  ];
};

const ofSpotGrid = (bot: ExchangeOrder): Actions => {
  const ends = stops(
    (grid) => showSpotGridStop(grid, { type: stopProfit }),
    (grid) => showSpotGridStop(grid, { type: stopLoss }),
  );
  // A waiting or paused spot grid has no money entries, unlike a paused futures grid, which keeps
  // payout and margin.
  if (isWaiting(bot)) return [trigger((grid) => showSpotGridStop(grid, { type: triggerPrice })), ...ends];
  if (isPaused(bot)) return [resume(showGridOrderResume), ...ends];
  return [
    add(put),
    payOut(showGridProfitRelease),
    adjust(showGridAPTrading),
    ...ends,
    pause((grid) => void pauseSpotGrid(grid)),
  ];
};

/**
 * Declared below `ofSpotGrid`, which is fine because that function reads it only when called,
 * after the module has loaded.
 */
const put: Run = (bot) => showMoney(bot, { direction: 'in' });
const take: Run = (bot) => showMoney(bot, { direction: 'out' });

const ofOthers = (bot: ExchangeOrder): Actions => {
  // Bots without this record fall back to an empty object, so both flags are false and the normal
  // list follows.
  const { addingPosition = false, reducingPosition = false } = bot.exchangeFSAOrder ?? {};
  // Replaces the whole list: while the position is being changed, neither money nor stops are
  // offered.
  if (addingPosition || reducingPosition)
    return [{ key: 'interrupt', title: $st('bot_interrupt'), icon: OctagonPause, run: interruptPosition }];
  // False for bots without the futures martingale record, as the optional chain then yields
  // undefined.
  const waitsForUser =
    bot.exchangeMTGFuturesOrder?.open_manual_status === MTGFuturesOpenManualStatus.openWaiting;
  // Without a result there are no money entries. The type `margin` gives a single button, which
  // opens the sheet in direction "in". Example: a margin bot that waits for the user and has
  // percent stops gets openRound, margin, takeProfit, stopLoss.
  const money = moneyOf(bot);
  return [
    ...(waitsForUser
      ? [
          {
            key: 'openRound',
            title: $st('bot_round_open'),
            icon: Play,
            // `satisfies` gives `latest` its type here.
            run: (latest) => void openRound(latest),
          } satisfies Action,
        ]
      : []),
    ...(money ? (money.type === 'margin' ? [margin(put)] : [add(put), takeOut(take)]) : []),
    ...(percentStopsOf(bot)
      ? stops(
          (latest) => showStopPercent(latest, { side: 'takeProfit' }),
          (latest) => showStopPercent(latest, { side: 'stopLoss' }),
        )
      : []),
  ];
};

/** What only its kind can do while it runs, the most wanted first. */
const ownActions = (bot: ExchangeOrder): Actions => {
  switch (bot.orderType) {
    case gridV4Futures:
      return ofFuturesGrid(bot);
    case gridV4FuturesHedgeGrid:
      // The same two entries in every state, both opening one sheet that `way` switches.
      return [
        margin((hedge) => showHedgeMoney(hedge, { way: 'addMargin' })),
        payOut((hedge) => showHedgeMoney(hedge, { way: 'takeProfit' })),
      ];
    case gridV4:
    case gridV5:
      return ofSpotGrid(bot);
    default:
      return ofOthers(bot);
  }
};

/**
 * Returns an empty or one-element list, so that callers can spread it without a check.
 */
const again = (bot: ExchangeOrder): Actions =>
  canCreateAgain(bot) ? [{ key: 'createAgain', title: $st('bot_again'), icon: Copy, run: createAgain }] : [];
const reverse = (bot: ExchangeOrder): Actions =>
  canReverse(bot)
    ? [{ key: 'reverse', title: $st('order_create_reverse'), icon: ArrowLeftRight, run: createReverse }]
    : [];

/** All that can be done to a bot as it stands now. The first two stand on its card, all of them under "more". */
export const actionsOf = (bot: ExchangeOrder): Actions => {
  // Created once for both lists below, which place it differently.
  const share: Action = {
    key: 'share',
    title: $st('bot_share'),
    icon: Share,
    run: (latest) => void shareBot(latest),
  };
  const words: Actions = [
    { key: 'rename', title: $st('bot_rename'), icon: Pencil, run: showRename },
    ...(bot.orderType === order_group
      ? []
      : [{ key: 'note', title: $st('bot_note'), icon: StickyNote, run: showNote }]),
  ];
  // Bots that have ended get neither "close" nor the entries of their kind.
  if (!bot.isRunning) return [...again(bot), share, ...reverse(bot), ...words];
  // `first` is undefined if the kind offers nothing, and "close" then leads the list. Example: a
  // paused spot grid yields resume, close, takeProfit, stopLoss, followed by the general entries.
  const [first, ...others] = ownActions(bot);
  return [
    ...(first ? [first] : []),
    { key: 'close', title: $st('bot_close'), icon: Power, isFinal: true, run: closeBot },
    ...others,
    ...again(bot),
    ...reverse(bot),
    share,
    ...words,
  ];
};
