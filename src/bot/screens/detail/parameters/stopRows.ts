import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { coinsAfterStopOf } from '@/bot/change/stops/coinsAfterStop';
import type { HedgePart } from '@/bot/change/stops/hedgeStops';
import { percentStopsOf } from '@/bot/change/stops/percentStops';
import { formTermsOf } from '@/bot/create/formTerms';
import type { ParameterRow } from '@/bot/detail/BotDetail';
import { type HedgeSide, hedgeSideNames } from '@/bot/futuresGrid/hedge/sides';
import { stopTextsOfBot, stopTextsOfGrid } from '@/bot/futuresGrid/stopTexts';
import { runningGridOf } from '@/bot/grid/runningGrid';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import {
  ShowGridFuturesSLTPTradingSheet,
  showHedgeStop,
  showSpotGridStop,
} from '@/bot/screens/change/openers';
import type { StopSide } from '@/bot/screens/components/stops/stopDraft';
import { withCoinsAfterStop } from '@/bot/screens/create/grid/gridSummary';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Rows with a bot's take-profit and stop-loss, on the page with its settings. A tap calls `openSheet`. Without it, a tap runs the item
 * of the bot's menu with the key `action`, or nothing if the menu has none.
 */
const stopRowsOf = (
  takeProfit: string,
  stopLoss: string,
  openSheet?: (side: StopSide) => void,
): ParameterRow[] => [
  {
    title: $st('trade_take_profit'),
    value: takeProfit || $st('not_set'),
    action: 'takeProfit',
    onPress: openSheet && (() => openSheet('tp')),
  },
  {
    title: $st('trade_stop_loss'),
    value: stopLoss || $st('not_set'),
    action: 'stopLoss',
    onPress: openSheet && (() => openSheet('sl')),
  },
];

export const spotGridStops = (bot: ExchangeOrder): ParameterRow[] => {
  const { takeProfit, stopLoss } = stopTextsOfBot(bot);
  const coinsAfter = coinsAfterStopOf(bot);
  const hasLoan = formTermsOf(bot.orderType).borrows !== undefined;
  // The stops of other spot grids are changed by the bot's menu, or not at all.
  const hasStopSheet = runningGridOf(bot) !== undefined;
  return stopRowsOf(
    takeProfit && withCoinsAfterStop(takeProfit, coinsAfter.takeProfit, hasLoan),
    stopLoss && withCoinsAfterStop(stopLoss, coinsAfter.stopLoss, hasLoan),
    hasStopSheet
      ? (side) => showSpotGridStop(bot, { type: side === 'tp' ? 'stop-profit' : 'stop-loss' })
      : undefined,
  );
};

export const futuresGridStops = (bot: BotOf<'future_grid_v4'>): ParameterRow[] => {
  const { takeProfit, stopLoss } = stopTextsOfBot(bot);
  return stopRowsOf(takeProfit, stopLoss, (side) => ShowGridFuturesSLTPTradingSheet(bot, { side }));
};

/** Stops of the whole bot and of each of its two grids. A grid that ended before the bot has none to change. */
export const hedgeStops = (bot: BotOf<'future_hedge_grid'>): ParameterRow[] => {
  const { long, short } = bot.exchangeGridV4FuturesHedgeGridOrder;
  const rowsOf = (part: HedgePart, name: string, texts: ReturnType<typeof stopTextsOfGrid>) =>
    (['tp', 'sl'] as const).map((stop): ParameterRow => ({
      // When users view or copy another user's bot, `LeaderSettings` hides rows by this topic.
      about: 'stop',
      title: `${name} · ${$st(stop === 'tp' ? 'trade_take_profit' : 'trade_stop_loss')}`,
      value: (stop === 'tp' ? texts.takeProfit : texts.stopLoss) || $st('not_set'),
      onPress: () => showHedgeStop(bot, { stop, part }),
    }));
  const sideRows = (side: HedgeSide, grid: typeof long) =>
    grid && (grid.isRunning || !bot.isRunning)
      ? rowsOf(side, $st(hedgeSideNames[side]), stopTextsOfGrid(grid))
      : [];
  return [
    ...rowsOf('all', $st('bot_detail_whole_bot'), stopTextsOfBot(bot)),
    ...sideRows('long', long),
    ...sideRows('short', short),
  ];
};

/** Formats a percentage with its sign, such as "+5%". Empty if the stop is not set. */
const levelText = (percent: string) =>
  percent && $num(new SafeDecimal(percent).div(100), { style: 'percent', sign: 'always' });

export const martingaleStops = (bot: ExchangeOrder): ParameterRow[] => {
  const { takeProfit = '', stopLoss = '', unrealizedStopLoss } = percentStopsOf(bot) ?? {};
  // Futures martingales can also have a price or an amount as a stop, set by other apps.
  if (bot.exchangeMTGFuturesOrder) {
    const otherStops = stopTextsOfBot(bot);
    return stopRowsOf(
      levelText(takeProfit) || otherStops.takeProfit,
      levelText(stopLoss) || otherStops.stopLoss,
    );
  }
  // Limits the loss of the current round, and `stopLoss` that of the whole bot. At most one of them is set.
  const stopLossText = unrealizedStopLoss
    ? $st('martingale_stop_of_open', { percent: levelText(unrealizedStopLoss) })
    : levelText(stopLoss);
  return stopRowsOf(levelText(takeProfit), stopLossText);
};

export const basketStops = (bot: ExchangeOrder): ParameterRow[] => {
  const { takeProfit = '', stopLoss = '' } = percentStopsOf(bot) ?? {};
  return stopRowsOf(levelText(takeProfit), levelText(stopLoss));
};
