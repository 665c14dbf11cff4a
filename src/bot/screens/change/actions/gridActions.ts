import ArrowUpRight from 'lucide-react-native/icons/arrow-up-right';
import CircleMinus from 'lucide-react-native/icons/circle-minus';
import CircleX from 'lucide-react-native/icons/circle-x';
import Coins from 'lucide-react-native/icons/coins';
import Gauge from 'lucide-react-native/icons/gauge';
import Play from 'lucide-react-native/icons/play';
import Repeat from 'lucide-react-native/icons/repeat';
import { $st } from '@/base/texts/translate';
import type { Action } from '@/bot/card/BotPresentation';
import { isAwaitingTrigger, isPaused } from '@/bot/card/botState';
import { isFullyHedgingByOrder, isCoveredByCoins, isPaidByBonus } from '@/bot/futuresGrid/orderMode';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridSinceV4 } from '@/bot/read/newerGrids';
import {
  showAutoReinvest,
  showCoinsAfterStop,
  showMoney,
  showStartBeyondLimit,
  showSpotPause,
  showTrailing,
  showFuturesAdd,
  showFuturesPause,
  showFuturesReduce,
  ShowGridFuturesAPTrading as showFuturesAdjust,
  ShowGridFuturesProfitRelease,
  ShowGridFuturesResumePosition,
  ShowGridFuturesSLTPTradingSheet,
  showSpotAdjust,
  showGridFuturesStartNow,
  showGridOrderResume,
  showGridProfitRelease,
  showHedgeMoney,
  showHedgeStop,
  showLeverage,
  showMarginSettingSheet,
  showReinvestmentSheet,
  showSpotGridStop,
  showTriggerPrice,
} from '@/bot/screens/change/openers';
import { cancelPendingChange } from '@/bot/screens/change/position/cancelPendingChange';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { type Actions, add, adjust, margin, pause, payOut, resume, stops, trigger } from './actionParts';

const { stopLoss, stopProfit, triggerPrice } = ChangeTriggerPriceType;

// The first action of a running bot is also a button on its card. Actions that trade immediately need an entry in
// `tradingActions` of `blockedByMaintenance`, which blocks them while the pair is under maintenance.

type FuturesGridBot = BotOf<'future_grid_v4'>;

/** Action that cancels a pending change. */
const cancelAction = (
  key: string,
  title: string,
  pendingChange: Parameters<typeof cancelPendingChange>[1],
): Action => ({
  key,
  title,
  icon: CircleX,
  run: (bot) => void cancelPendingChange(bot, pendingChange),
});

const cancelPositionChangeActions = ({ exchangeGridV4FuturesOrder: grid }: FuturesGridBot): Actions => [
  ...(grid.invest_in_triggers.length
    ? [cancelAction('callOffAddition', $st('running_call_off_addition'), 'in')]
    : []),
  ...(grid.invest_out_triggers.length
    ? [cancelAction('callOffReduction', $st('running_call_off_reduction'), 'out')]
    : []),
];

const cancelPauseActions = ({ exchangeGridV4FuturesOrder: grid }: FuturesGridBot): Actions =>
  grid.trigger_pause_price_up || grid.trigger_pause_price_down
    ? [cancelAction('callOffPause', $st('running_call_off_pause'), 'pause')]
    : [];

/** Actions of a futures grid. Several of the states below can apply at once: the first one determines the actions. */
export const futuresGridActions = (bot: FuturesGridBot): Actions => {
  const grid = bot.exchangeGridV4FuturesOrder;
  const stopActions = stops(
    (latest) => ShowGridFuturesSLTPTradingSheet(latest, { side: 'tp' }),
    (latest) => ShowGridFuturesSLTPTradingSheet(latest, { side: 'sl' }),
  );
  // All forms below depend on the direction, except those that only transfer money.
  if (grid.isTrendUnknown)
    return isPaidByBonus(bot) ? [] : [payOut(ShowGridFuturesProfitRelease), margin(showMarginSettingSheet)];
  if (isAwaitingTrigger(bot))
    return [
      { key: 'startNow', title: $st('running_start_title'), icon: Play, run: showGridFuturesStartNow },
      trigger(showTriggerPrice),
      ...stopActions,
    ];
  // The bonus funds the whole grid, so no money can be added or withdrawn.
  if (isPaidByBonus(bot)) {
    if (grid.tpsl_close_pending) return stopActions;
    return isPaused(bot)
      ? [resume(ShowGridFuturesResumePosition), ...stopActions]
      : [pause(showFuturesPause), ...cancelPauseActions(bot), ...stopActions];
  }
  const withdrawAction = payOut(ShowGridFuturesProfitRelease);
  // The stop was reached, and its limit order is pending. The grid is about to close.
  if (grid.tpsl_close_pending) return [withdrawAction, ...stopActions];
  const fundActions = [withdrawAction, margin(showMarginSettingSheet)];
  if (isPaused(bot))
    return [
      resume(ShowGridFuturesResumePosition),
      ...fundActions,
      ...cancelPositionChangeActions(bot),
      ...stopActions,
    ];
  // The investment of a locked grid can't be changed until its `lock_end_time`.
  if (grid.locked_order) return [...fundActions, ...stopActions];
  return [
    add(showFuturesAdd),
    ...fundActions,
    { key: 'reduce', title: $st('bot_reduce_title'), icon: CircleMinus, run: showFuturesReduce },
    ...cancelPositionChangeActions(bot),
    // Fully hedged grids have sold futures for all of their coins, and never trade. So there is no price range to adjust.
    ...(isFullyHedgingByOrder(bot) ? [] : [adjust(showFuturesAdjust)]),
    { key: 'reinvest', title: $st('running_reinvest_title'), icon: Repeat, run: showReinvestmentSheet },
    // With a higher leverage, the grid's debt would exceed the coins that cover it.
    ...(isCoveredByCoins(grid)
      ? []
      : [{ key: 'leverage', title: $st('bot_change_leverage'), icon: Gauge, run: showLeverage }]),
    ...stopActions,
    pause(showFuturesPause),
    ...cancelPauseActions(bot),
  ];
};

/** Actions for the trigger price and the stops of a spot grid. */
export const spotGridPrices = (bot: ExchangeOrder): Actions => [
  ...(isAwaitingTrigger(bot) ? [trigger((grid) => showSpotGridStop(grid, { type: triggerPrice }))] : []),
  ...stops(
    (grid) => showSpotGridStop(grid, { type: stopProfit }),
    (grid) => showSpotGridStop(grid, { type: stopLoss }),
  ),
];

/** Starts a grid now, although the price has passed its opening limit. */
const startBeyondLimit = (): Action => ({
  key: 'quicken',
  title: $st('bot_quicken_title'),
  icon: Play,
  run: showStartBeyondLimit,
});

/** Only for grids with a stop. The record of the oldest ones lacks the setting. */
const coinsAfterStop = (bot: ExchangeOrder): Actions => {
  const grid = gridSinceV4(bot);
  return grid?.stop || grid?.trailing
    ? [
        {
          key: 'coinsAfterStop',
          title: $st('bot_coins_after_stop'),
          icon: Coins,
          run: showCoinsAfterStop,
        },
      ]
    : [];
};

/** `isBeyondLimit`: the price has passed the grid's opening limit, so the grid hasn't started yet. */
export const spotGridActions = (bot: ExchangeOrder, isBeyondLimit: boolean): Actions => {
  if (isBeyondLimit) return [startBeyondLimit()];
  const stopActions = [...spotGridPrices(bot), ...coinsAfterStop(bot)];
  if (isAwaitingTrigger(bot)) return stopActions;
  if (isPaused(bot)) return [resume(showGridOrderResume), ...stopActions];
  return [
    add((grid) => showMoney(grid, { direction: 'in' })),
    payOut(showGridProfitRelease),
    adjust(showSpotAdjust),
    { key: 'trailing', title: $st('bot_trailing_title'), icon: ArrowUpRight, run: showTrailing },
    ...(gridSinceV4(bot)
      ? [{ key: 'autoReinvest', title: $st('running_reinvest_title'), icon: Repeat, run: showAutoReinvest }]
      : []),
    ...stopActions,
    pause(showSpotPause),
  ];
};

/** The investment is the collateral of the loan and can't be changed. */
export const loanGridActions = (bot: ExchangeOrder, isBeyondLimit: boolean): Actions =>
  isBeyondLimit ? [startBeyondLimit()] : spotGridPrices(bot);

/** Actions of a hedge: a long and a short grid with a shared margin. The stops of each grid are available in the settings. */
export const hedgeActions = (): Actions => [
  margin((hedge) => showHedgeMoney(hedge, { of: 'margin' })),
  payOut((hedge) => showHedgeMoney(hedge, { of: 'profit' })),
  ...stops(
    (hedge) => showHedgeStop(hedge, { stop: 'tp', part: 'all' }),
    (hedge) => showHedgeStop(hedge, { stop: 'sl', part: 'all' }),
  ),
];
