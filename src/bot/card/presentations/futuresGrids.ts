import { $num } from '@/base/texts/numbers';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import type { GridFuturesTrend } from '@/base/trade/orderTypes';
import type { Figure, PresentationOf, Tag, Tip } from '@/bot/card/BotPresentation';
import {
  botData,
  isAwaitingTrigger,
  isClosing,
  isPaused,
  isTrading,
  yearlyGrid,
  yearlyTotal,
} from '@/bot/card/botState';
import {
  amountFigure,
  investmentFigure,
  latestPriceFigure,
  otherProfitFigure,
  priceFigure,
  profitFigure,
  textFigure,
  unknownText,
} from '@/bot/card/figureTexts';
import { timeLeft } from '@/bot/card/nextPurchase';
import { areRangesHidden } from '@/bot/card/pageOfBot';
import { pausedTip, waitingTip } from '@/bot/card/tips';
import { investedFigure, reducedFigure, reinvestedFigure } from '@/bot/card/totalFigures';
import { activeSidesOf } from '@/bot/futuresGrid/hedge/activeSides';
import { compactLiquidationText } from '@/bot/futuresGrid/liquidationText';
import { isFullyHedgingByOrder, isPaidByBonus } from '@/bot/futuresGrid/orderMode';
import { isPositive } from '@/bot/isPositive';
import { totalProfitOf } from '@/bot/profit/totals';
import { lockedCoin } from '@/bot/read/botSymbols';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder, HedgeGridOrder, HedgeGridSide } from '@/bot/read/futuresGridRecord';
import { hasMovingRange } from '@/bot/read/spotGridRecord';
import { GridFuturesTPSLCloseOrderType } from '@/bot/terms';
import { coinName } from '@/market/pair/coinName';
import { toNumberOrZero } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { DateUtils } from '@/network/date/DateUtils';
import { displayedLatestPrice, figuresOfFields } from './futuresGridFigures';

const trendNames: Record<GridFuturesTrend, PlainMessageId> = {
  long: 'bot_card_long',
  short: 'bot_card_short',
  no_trend: 'bot_card_neutral',
};
const tones = { long: 'rise', short: 'fall', no_trend: 'plain' } as const;

/** `isLive`: false for the closed grid of a running hedge, whose tag isn't coloured. */
export const trendTag = (trend: GridFuturesTrend, isLive = true): Tag => ({
  text: $st(trendNames[trend]),
  tone: isLive ? tones[trend] : 'plain',
});
/** For single grids. A hedged one has no direction, as its coins and debts are balanced. */
export const gridTag = (trend: GridFuturesTrend, customType?: string): Tag =>
  customType === 'hedging' ? { text: $st('bot_card_hedged'), tone: 'plain' } : trendTag(trend);
export const leverageTag = (leverage = 0): Tag => ({ text: `${leverage ? $num(leverage) : unknownText}x` });

/**
 * Pending additions, with their trigger prices. Here and below, fields that end in `ForUI` or `_for_ui` contain values of the
 * displayed pair.
 */
const additionTips = ({ invest_in_triggers }: FuturesGridOrder): Tip[] =>
  invest_in_triggers.map(({ condition_for_ui: triggerPrice }) => ({
    level: 'hint',
    text: $st('bot_card_adds_at', { price: $num(triggerPrice) }),
    action: 'callOffAddition',
  }));

const triggerTips = (grid: FuturesGridOrder): Tip[] => [
  ...additionTips(grid),
  ...grid.invest_out_triggers.map(({ condition_for_ui: triggerPrice }): Tip => ({
    level: 'hint',
    text: $st('bot_card_reduces_at', { price: $num(triggerPrice) }),
    action: 'callOffReduction',
  })),
];

/** Shown until a reached stop has closed the position: at its limit price, which the leader of a copy can hide, or at the market. */
const closingTip = ({ msg, base, quote }: ExchangeOrder, grid: FuturesGridOrder): Tip => {
  const values = {
    closeAmount: $num(grid.closed_base_amount),
    amount: $num(Math.abs(grid.position)),
    // Amounts refer to the traded pair, prices to the displayed one.
    base: coinName(base),
    quote: coinName(grid.symbolForUI?.quote ?? quote),
  };
  // Neutral grids also have a stop-loss above their range.
  const { market, limitHigh } = GridFuturesTPSLCloseOrderType;
  const isHigh = grid.close_order_type === limitHigh;
  const lossStopLimit = isHigh ? grid.loss_stop_limit_high_price_for_ui : grid.loss_stop_limit_price_for_ui;
  const profitStopLimit = grid.profit_stop_limit_price_for_ui;
  // The record of a market order can still have the limit price of an earlier setting.
  const reason = grid.close_order_type === market ? undefined : msg;
  const text =
    reason === 'profit_stop' && isPositive(profitStopLimit)
      ? $st('grid_futures_limit_profit_stop_tip', { ...values, profitStopLimit: $num(profitStopLimit) })
      : reason === 'loss_stop' && isPositive(lossStopLimit)
        ? $st('grid_futures_limit_loss_stop_tip', { ...values, lossStopLimit: $num(lossStopLimit) })
        : $st('bot_card_stop_reached');
  return { level: msg === 'loss_stop' ? 'warning' : 'hint', text, action: 'close' };
};

/**
 * Whether the price has left the range on the side to which the range moves, and is still within the limit of the movement, if it
 * has one.
 */
const isFollowing = (bot: ExchangeOrder, grid: FuturesGridOrder, price: number) => {
  const { trendForUI: trend, movingTopForUI: top, movingBottomForUI: bottom } = grid;
  const isMoving = hasMovingRange(botData(bot));
  return trend === 'long'
    ? price > Number(grid.highForUI) && (top > 0 ? price < top : isMoving)
    : price < Number(grid.lowForUI) && (bottom > 0 ? price > bottom : isMoving);
};

const rangeTip = (bot: ExchangeOrder, grid: FuturesGridOrder): Tip[] => {
  const currentPrice = displayedLatestPrice(grid);
  if (!currentPrice || areRangesHidden(bot) || isFollowing(bot, grid, currentPrice)) return [];
  if (currentPrice < Number(grid.lowForUI))
    return [{ level: 'warning', text: $st('hedge_grid_futures_order_out_range_low'), action: 'adjust' }];
  if (currentPrice > Number(grid.highForUI))
    return [{ level: 'warning', text: $st('hedge_grid_futures_order_out_range_high'), action: 'adjust' }];
  return [];
};

/** The limit up to which the range of a moving grid follows the price. Its explanation needs both limits. */
const movingLimit = (bot: ExchangeOrder, grid: FuturesGridOrder): Figure[] => {
  const { trendForUI: trend, movingTopForUI: top, movingBottomForUI: bottom, lowForUI, highForUI } = grid;
  const pair = grid.symbolForUI ?? bot;
  const limits = { movingLowerLimit: $num(bottom), movingHigherLimit: $num(top) };
  // Once a stop was reached, the grid only waits to close.
  const canStillMove = isTrading(bot) && !isClosing(bot) && !grid.tpsl_close_pending;
  /** Needs the other limit. A range that has never moved is only explained while it still can. */
  const canExplain = (otherLimit: number, hasMoved: boolean) => otherLimit > 0 && (canStillMove || hasMoved);
  if (trend === 'long' && top > 0) {
    // Its range starts at the lower end of the movement.
    const hasMoved = Number(lowForUI) !== bottom;
    const meaning = hasMoved
      ? $st('bot.futures.grid.moon.arbitrage.content.raised', { ...limits, lowerLimit: $num(lowForUI) })
      : $st('bot.futures.grid.moon.arbitrage.content.init', limits);
    return [
      {
        ...priceFigure($st('bot_card_moves_up_to'), top, pair),
        meaning: canExplain(bottom, hasMoved) ? meaning : undefined,
      },
    ];
  }
  if (trend !== 'short' || !(bottom > 0)) return [];
  // Its range starts at the upper end of the movement.
  const hasMoved = Number(highForUI) !== top;
  const meaning = hasMoved
    ? $st('bot.futures.grid.moon.arbitrage.content.lowered', { ...limits, higherLimit: $num(highForUI) })
    : $st('bot.futures.grid.moon.arbitrage.content.init_short', limits);
  return [
    {
      ...priceFigure($st('bot_card_moves_down_to'), bottom, pair),
      meaning: canExplain(top, hasMoved) ? meaning : undefined,
    },
  ];
};

type Cost = Pick<FuturesGridOrder, 'totalCost' | 'extra_margin'>;
type GridReturn = Cost & Pick<FuturesGridOrder, 'grid_profit_percentage'>;
const costsOf = ({ totalCost, extra_margin: extraMargin }: Cost) => ({ totalCost, extraMargin });

/** Empty for fully hedged grids, which never trade. */
const yearlyRate = (bot: ExchangeOrder, { grid_profit_percentage: percent, ...cost }: GridReturn): Figure[] =>
  isFullyHedgingByOrder(bot) ? [] : [yearlyGrid(bot, percent, costsOf(cost))];

/** Yearly rates of one side of a hedge, for the time in which it ran. */
export const yearlyRatesOfSide = (bot: ExchangeOrder, side: HedgeGridSide): Figure[] => {
  const hedge = bot.exchangeGridV4FuturesHedgeGridOrder;
  if (!hedge || (side.isRunning && side.isConditionAndNotTriggered)) return [];
  const sideBot = {
    ...bot,
    isRunning: side.isRunning,
    innerStatus: side.innerStatus,
    timestamp: side.timestamp || bot.timestamp,
    closeTimestamp: side.closeTimestamp || bot.closeTimestamp,
  };
  // Both sides share their margin, so one can also lose that of the other.
  const costs = {
    totalCost: side.totalCost,
    extraMargin: hedge.totalCost - side.totalCost + hedge.extra_margin,
  };
  return [
    yearlyGrid(sideBot, side.gridProfitPercent, costs),
    ...yearlyTotal(sideBot, side.totalProfitPercent, costs),
  ];
};

/** Empty for fully hedged grids, which never trade. */
const rangeFigures = (bot: ExchangeOrder, grid: FuturesGridOrder): Figure[] => {
  if (isFullyHedgingByOrder(bot)) return [];
  if (areRangesHidden(bot))
    return [textFigure($st('bot_grid_confirm_range'), $st('share_grid_prviacy_option'))];
  const pair = grid.symbolForUI ?? bot;
  // `about` hides the limits on cards that show the range in a chart.
  return [
    { ...priceFigure($st('bot_card_low'), Number(grid.lowForUI), pair), about: 'low' },
    { ...priceFigure($st('bot_card_high'), Number(grid.highForUI), pair), about: 'high' },
    textFigure($st('bot_grid_confirm_count'), $num(grid.number)),
    ...movingLimit(bot, grid),
  ];
};

/** Shown on every card, in addition to the chosen fields. */
const mainFigures = (bot: ExchangeOrder, grid: FuturesGridOrder): Figure[] => [
  // All percentages refer to this amount, which excludes margin that was added later.
  grid.locked_order
    ? {
        ...investmentFigure(grid.usdt_investment, lockedCoin),
        meaning: $st('bot_card_locked_text', { coin: coinName(bot.quote) }),
      }
    : investedFigure(bot),
  { ...profitFigure($st('bot_card_grid_profit'), grid.gridProfit, bot.quote), explanation: 'gridProfit' },
  ...yearlyRate(bot, grid),
  ...yearlyTotal(bot, totalProfitOf(bot)?.percent, costsOf(grid)),
  ...rangeFigures(bot, grid),
  ...(bot.isRunning && grid.locked_order && grid.lock_end_time
    ? [textFigure($st('bot_card_locked_until'), DateUtils.dateFormatter(grid.lock_end_time, 'YEAR_MINUTE'))]
    : []),
];

export const futuresGrid: PresentationOf<'future_grid_v4'> = {
  tags: (bot) => {
    const { trendForUI, isTrendUnknown, customType, leverage } = bot.exchangeGridV4FuturesOrder;
    return [
      ...(isTrendUnknown ? [] : [gridTag(trendForUI, customType)]),
      leverageTag(leverage),
      ...(isPaidByBonus(bot) ? [{ text: $st('bot_card_bonus') }] : []),
    ];
  },
  figures: (bot) => {
    const grid = bot.exchangeGridV4FuturesOrder;
    return [
      ...mainFigures(bot, grid),
      {
        ...otherProfitFigure(bot, grid.unRealizedProfit, bot.quote),
        explanation: bot.isRunning ? 'positionProfit' : undefined,
      },
      ...reducedFigure(bot),
      // Part of the total profit and of the investment.
      ...reinvestedFigure(bot),
      latestPriceFigure({ ...bot, ...grid.symbolForUI }, displayedLatestPrice(grid)),
      ...figuresOfFields(bot, grid),
    ];
  },
  listFigures: (bot, selectedFields) => {
    const grid = bot.exchangeGridV4FuturesOrder;
    return [...mainFigures(bot, grid), ...figuresOfFields(bot, grid, selectedFields)];
  },
  tips: (bot) => {
    const grid = bot.exchangeGridV4FuturesOrder;
    if (bot.isRunning && grid.tpsl_close_pending) return [closingTip(bot, grid)];
    if (isAwaitingTrigger(bot))
      return [
        waitingTip(Number(grid.conditionForUI), grid.symbolForUI ?? bot, {
          direction: grid.conditionDirectionForUI,
        }),
      ];
    // The server rejects reductions during a pause.
    if (isPaused(bot)) return [pausedTip(), ...additionTips(grid)];
    if (!isTrading(bot)) return [];
    return [...(isFullyHedgingByOrder(bot) ? [] : rangeTip(bot, grid)), ...triggerTips(grid)];
  },
  hasCurve: true,
  /** Countdown until the locked funds are released. The grid can continue after that. */
  next: ({ exchangeGridV4FuturesOrder: grid, timestamp }) =>
    grid.locked_order && grid.lock_end_time > now()
      ? {
          title: $st('bot_card_unlocks'),
          start: timestamp,
          interval: grid.lock_end_time - timestamp,
          say: timeLeft,
        }
      : undefined,
};

type RangeExit = 'low' | 'high';
const rangeExitOf = (side: HedgeGridSide | undefined): RangeExit | undefined => {
  // Unlike `isRunning`, excludes paused sides.
  if (!side?.latestPrice || side.innerStatus !== 'running') return undefined;
  if (side.latestPrice < side.low) return 'low';
  return side.latestPrice > side.high ? 'high' : undefined;
};
const rangeExitTexts = {
  low: 'hedge_grid_futures_trend_order_out_range_low',
  high: 'hedge_grid_futures_trend_order_out_range_high',
} as const;

/** Warns of prices outside the range of a side. If the price is above both ranges, or below both, the text names no side. */
const hedgeTips = (long?: HedgeGridSide, short?: HedgeGridSide): Tip[] => {
  const [longExit, shortExit] = [rangeExitOf(long), rangeExitOf(short)];
  if (longExit && longExit === shortExit)
    return [
      {
        level: 'warning',
        text: $st(
          longExit === 'low'
            ? 'hedge_grid_futures_order_out_range_low'
            : 'hedge_grid_futures_order_out_range_high',
        ),
      },
    ];
  return [long, short].flatMap((side): Tip[] => {
    const rangeExit = rangeExitOf(side);
    const trend = $st(trendNames[side?.trend ?? 'long']);
    return rangeExit ? [{ level: 'warning', text: $st(rangeExitTexts[rangeExit], { trend }) }] : [];
  });
};

const waitingSides = (bot: BotOf<'future_hedge_grid'>): Tip[] =>
  activeSidesOf(bot).flatMap((name): Tip[] => {
    const side = bot.exchangeGridV4FuturesHedgeGridOrder[name];
    if (!side?.isConditionAndNotTriggered) return [];
    const values = { trend: $st(trendNames[side.trend]), price: $num(side.conditionForUI) };
    return [{ level: 'hint', text: $st('bot_card_side_waits', values) }];
  });

const rangeText = (bot: ExchangeOrder, side?: HedgeGridSide) =>
  side &&
  (areRangesHidden(bot) ? $st('share_grid_prviacy_option') : `${$num(side.low)} – ${$num(side.high)}`);

/**
 * Current price. For an ended hedge, the price at which its last side has closed, or 0 if the record doesn't say which one that
 * was.
 */
export const hedgePriceOf = ({ long, short }: HedgeGridOrder, isRunning: boolean) => {
  const sides = [long, short].filter((side) => side !== undefined);
  if (isRunning) return toNumberOrZero(sides.find(({ latestPrice: price }) => price)?.latestPrice);
  const closeTime = Math.max(...sides.map(({ closeTimestamp }) => closeTimestamp));
  const closingPrices = new Set(
    sides.filter(({ closeTimestamp }) => closeTimestamp === closeTime).map(({ closedPrice }) => closedPrice),
  );
  return closingPrices.size === 1 ? toNumberOrZero([...closingPrices][0]) : 0;
};

/** A hedge consists of a long and a short grid with common margin. A hedged grid (`gridTag`) is a single one. */
export const hedgeGrid: PresentationOf<'future_hedge_grid'> = {
  tags: (bot) => {
    const { long, short } = bot.exchangeGridV4FuturesHedgeGridOrder;
    const sides = [long, short].filter((side) => side !== undefined);
    // Each side has its own leverage.
    const leverages = new Set(sides.map(({ leverage }) => leverageTag(leverage).text));
    return [
      ...sides.map(({ trend, isRunning }) => trendTag(trend, isRunning || !bot.isRunning)),
      // A leader can hide the sides.
      ...(sides.length ? [{ text: [...leverages].join(' / ') }] : []),
    ];
  },
  figures: (bot) => {
    const hedge = bot.exchangeGridV4FuturesHedgeGridOrder;
    const { long, short, extra_margin: extraMargin } = hedge;
    const runningSides = [long, short].flatMap((side) => (side?.isRunning ? [side] : []));
    return [
      investedFigure(bot),
      profitFigure($st('bot_card_grid_profit'), hedge.gridProfit, bot.quote),
      ...yearlyRate(bot, hedge),
      // `about` hides them on cards that show the ranges in a chart.
      { ...textFigure($st('bot_card_long_range'), rangeText(bot, long)), about: 'low' },
      { ...textFigure($st('bot_card_short_range'), rangeText(bot, short)), about: 'high' },
      ...(runningSides.length
        ? [textFigure($st('bot_card_liquidation'), runningSides.map(compactLiquidationText).join(' / '))]
        : []),
      // Not part of the investment, to which all percentages refer.
      ...(extraMargin ? [amountFigure($st('grid_futures_dynamic_margin'), extraMargin, bot.quote)] : []),
      ...yearlyTotal(bot, hedge.totalProfitPercent, costsOf(hedge)),
      latestPriceFigure(bot, hedgePriceOf(hedge, bot.isRunning)),
      otherProfitFigure(bot, hedge.unRealizedProfit, bot.quote),
      ...reducedFigure(bot),
      textFigure($st('bot_card_trades'), $num(hedge.trx_history)),
    ];
  },
  tips: (bot) => {
    const { long, short } = bot.exchangeGridV4FuturesHedgeGridOrder;
    if (!bot.isRunning) return [];
    return [...waitingSides(bot), ...(areRangesHidden(bot) ? [] : hedgeTips(long, short))];
  },
  listFigures: undefined,
  hasCurve: true,
  next: undefined,
};
