/*
 * Turns the records of futures grids, and of hedges that consist of a long and a short grid, into
 * the tags, figures and tips of their cards. Totals and figures start from a record to which
 * `withTakenOut` has been applied, whereas tags and tips read the bot's record directly. A latest
 * price of 0 counts as unknown: profits that depend on it are then passed on as undefined, and no
 * range warning is given. A grid and a hedge share the tags and the trend names, but judge their
 * ranges separately.
 */
import { $st, type PlainMessageId } from '@/base/texts/translate';
import type { GridFuturesTrend } from '@/base/trade/orderTypes';
import type { BotFace, Figure, Tag, Tip } from '@/bot/card/BotFace';
import { gain, latest, money, num, price, said, unknown } from '@/bot/card/figureTexts';
import { isPaused, isTrading, isWaiting, yearly } from '@/bot/card/life';
import { hidesRanges } from '@/bot/card/pageOfBot';
import { pausedTip, waitingTip } from '@/bot/card/tips';
import { latestPrice } from '@/bot/latestPrice';
import { lockedTotals } from '@/bot/futuresGrid/records/lockedGrid';
import { DateUtils } from '@/network/date/DateUtils';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import type { FuturesGridOrder, HedgeGridOrder, HedgeGridSide } from '@/trade_api/orders/kinds/futuresGrids';
import { takenOutOf, withTakenOut } from '@/trade_api/profit/takenOut';
import { figuresOfFields, shownPrice } from './futuresGridFigures';

const trendNames: Record<GridFuturesTrend, PlainMessageId> = {
  long: 'bot_card_long',
  short: 'bot_card_short',
  no_trend: 'bot_card_neutral',
};
const tones = { long: 'rise', short: 'fall', no_trend: 'plain' } as const;

/**
 * With `isLive` false the name stays but loses its colour, which sets an ended side of a hedge
 * apart from the one that still runs.
 */
export const trendTag = (trend: GridFuturesTrend, isLive = true): Tag => ({
  text: $st(trendNames[trend]),
  tone: isLive ? tones[trend] : 'plain',
});
/**
 * A leverage of 0 is treated like a missing one, so the tag never claims "0x".
 */
export const leverageTag = (leverage = 0): Tag => ({ text: `${leverage ? num(leverage) : unknown}x` });

/** The coins of a locked grid are counted in dollars. */
const lockedCoin = 'USDT';

/** What a locked grid has gained in dollars, and that as percent of the dollars that were locked. */
export const lockedGain = ({ quote, isRunning }: ExchangeOrder, grid: FuturesGridOrder) => {
  // Two prices are needed: the grid's own, and that of its quote coin in USDT, to express the
  // result in dollars.
  const { totalProfit, totalProfitPercent } = lockedTotals(grid, isRunning, {
    curPrice: grid.latestPrice,
    quoteCurPrice: latestPrice({ base: quote, quote: lockedCoin }),
  });
  // Both totals are number objects, so a profit of exactly zero still passes these checks. Only a
  // missing total makes the result falsy, and the card then has no profit to show.
  return (
    totalProfit &&
    totalProfitPercent && { profit: totalProfit.toNumber(), percent: totalProfitPercent.toNumber() }
  );
};

/** What happens to its money once a price is reached. */
const triggerTips = ({ invest_in_triggers, invest_out_triggers }: FuturesGridOrder): Tip[] => [
  ...invest_in_triggers.map(({ condition_for_ui: at }): Tip => ({
    level: 'hint',
    text: $st('bot_card_adds_at', { price: num(at) }),
    action: 'callOffAddition',
  })),
  ...invest_out_triggers.map(({ condition_for_ui: at }): Tip => ({
    level: 'hint',
    text: $st('bot_card_reduces_at', { price: num(at) }),
    action: 'callOffReduction',
  })),
];

const rangeTip = (grid: FuturesGridOrder): Tip[] => {
  const now = shownPrice(grid);
  // Without this check, an unknown price of 0 would count as below the range.
  if (!now) return [];
  // The limits themselves are still inside: with a range from 90 to 110, a price of 90 gives no
  // tip, but 89 does.
  if (now < Number(grid.lowForUI))
    return [{ level: 'warning', text: $st('bot_card_futures_below'), action: 'adjust' }];
  if (now > Number(grid.highForUI))
    return [{ level: 'warning', text: $st('bot_card_futures_above'), action: 'adjust' }];
  return [];
};

/** How far the range of a moving grid can follow the price. */
const movingEnd = ({ trend, moving_top, moving_bottom }: FuturesGridOrder): Figure[] => {
  // A long grid only tells its upper limit and a short one only its lower. A limit of 0 means that
  // there is none to show, and a neutral grid gets no figure at all.
  if (trend === 'long' && moving_top > 0) return [price($st('bot_card_moves_up_to'), moving_top)];
  return trend === 'short' && moving_bottom > 0 ? [price($st('bot_card_moves_down_to'), moving_bottom)] : [];
};

/** With all that it has ever earned. */
const earningGridOf = (bot: ExchangeOrder): FuturesGridOrder | undefined => {
  const grid = bot.exchangeGridV4FuturesOrder;
  return grid && withTakenOut(grid, takenOutOf(bot));
};

/** What each card tells, whatever its user has chosen beside it. */
const mainFigures = (bot: ExchangeOrder, grid: FuturesGridOrder): Figure[] => {
  // Extra margin counts as invested: a cost of 100 with a margin of 20 is shown as 120. `yearly`
  // gets the two amounts separately.
  const { totalCost, extra_margin: extraMargin } = grid;
  return [
    money($st('bot_card_invested'), totalCost + extraMargin, bot.quote),
    { ...gain($st('bot_card_grid_profit'), grid.gridProfit, bot.quote), explanation: 'gridProfit' },
    yearly(bot, grid.gridProfitPercent, { totalCost, extraMargin }),
    price($st('bot_card_low'), Number(grid.lowForUI)),
    price($st('bot_card_high'), Number(grid.highForUI)),
    ...movingEnd(grid),
    ...(grid.locked_order && grid.lock_end_time
      ? [said($st('bot_card_locked_until'), DateUtils.dateFormatter(grid.lock_end_time, 'YEAR_DAY'))]
      : []),
  ];
};

export const futuresGrid: BotFace = {
  tags: ({ exchangeGridV4FuturesOrder: grid }) =>
    grid ? [trendTag(grid.trendForUI), leverageTag(grid.leverage)] : [],
  total: (bot) => {
    const grid = earningGridOf(bot);
    if (!grid) return undefined;
    const title = $st('bot_card_total');
    // This branch comes first because a locked grid is totalled in USDT, whatever its quote coin
    // is, and with a percentage of its own.
    if (grid.locked_order) {
      const inDollars = lockedGain(bot, grid);
      return gain(title, inDollars?.profit, lockedCoin, inDollars?.percent);
    }
    // A waiting grid shows its total even without a price; for others, a missing price makes the
    // profit unknown.
    const isKnown = grid.latestPrice > 0 || isWaiting(bot);
    return gain(title, isKnown ? grid.totalProfit : undefined, bot.quote, grid.totalProfitPercent);
  },
  figures: (bot) => {
    const grid = earningGridOf(bot);
    if (!grid) return [];
    const isKnown = grid.latestPrice > 0 || isWaiting(bot);
    const floating = gain($st('bot_card_floating'), isKnown ? grid.unRealizedProfit : undefined, bot.quote);
    // The main figures come first, as in `listFigures`. `symbolForUI` overrides the bot's own
    // pair, so that the price is labelled to match `shownPrice`.
    return [
      ...mainFigures(bot, grid),
      { ...floating, explanation: 'positionProfit' },
      latest({ ...bot, ...grid.symbolForUI }, shownPrice(grid)),
      ...figuresOfFields(bot, grid),
    ];
  },
  listFigures: (bot, chosen) => {
    const grid = earningGridOf(bot);
    return grid ? [...mainFigures(bot, grid), ...figuresOfFields(bot, grid, chosen)] : [];
  },
  // The first state that matches decides. A stop that waits to close must be checked before the
  // paused and trading states, or the card would suggest adjusting the range instead of closing. A
  // paused grid keeps its trigger tips but gets no range warning.
  tips: (bot) => {
    const grid = bot.exchangeGridV4FuturesOrder;
    if (!grid) return [];
    if (isWaiting(bot)) return [waitingTip(Number(grid.conditionForUI))];
    if (grid.tpsl_close_pending)
      return [{ level: 'hint', text: $st('bot_card_stop_reached'), action: 'close' }];
    if (isPaused(bot)) return [pausedTip(), ...triggerTips(grid)];
    return isTrading(bot) ? [...rangeTip(grid), ...triggerTips(grid)] : [];
  },
  hasCurve: true,
  next: undefined,
};

type Finding = 'low' | 'high';
/**
 * A side that has ended or has no price yields nothing, so it can't cause a warning for the hedge.
 */
const findingOf = (side: HedgeGridSide | undefined): Finding | undefined => {
  if (!side?.latestPrice || side.innerStatus !== 'running') return undefined;
  if (side.latestPrice < side.low) return 'low';
  return side.latestPrice > side.high ? 'high' : undefined;
};
const oneOutside = {
  low: 'hedge_grid_futures_trend_order_out_range_low',
  high: 'hedge_grid_futures_trend_order_out_range_high',
} as const;

const hedgeTips = (long?: HedgeGridSide, short?: HedgeGridSide): Tip[] => {
  const [ofLong, ofShort] = [findingOf(long), findingOf(short)];
  // One tip replaces two when both sides are outside. With both ranges from 100 to 200 and a price
  // of 90, both are `low`, and the card warns once about the whole hedge.
  if (ofLong && ofShort)
    return [
      {
        level: 'warning',
        text: $st(
          ofLong === 'low'
            ? 'hedge_grid_futures_order_out_range_low'
            : 'hedge_grid_futures_order_out_range_high',
        ),
      },
    ];
  const finding = ofLong ?? ofShort;
  // The fallback `long` only keeps the lookup valid when there is no short grid. `finding` is
  // undefined then, so the text isn't used.
  const trend = $st(trendNames[(ofLong ? long : short)?.trend ?? 'long']);
  return finding ? [{ level: 'warning', text: $st(oneOutside[finding], { trend }) }] : [];
};

/**
 * A missing side gives undefined, even if ranges are hidden.
 */
const rangeText = (bot: ExchangeOrder, side?: HedgeGridSide) =>
  side && (hidesRanges(bot) ? $st('share_grid_prviacy_option') : `${num(side.low)} – ${num(side.high)}`);

/**
 * `||` rather than `??`, so that a price of 0 on the long side falls through to the short side.
 */
const priceOf = ({ long, short }: HedgeGridOrder) => long?.latestPrice || short?.latestPrice || 0;

const earningHedgeOf = (bot: ExchangeOrder): HedgeGridOrder | undefined => {
  const hedge = bot.exchangeGridV4FuturesHedgeGridOrder;
  return hedge && withTakenOut(hedge, takenOutOf(bot));
};

export const hedgeGrid: BotFace = {
  tags: (bot) => {
    const { long, short } = bot.exchangeGridV4FuturesHedgeGridOrder ?? {};
    const sides = [long, short].filter((side) => side !== undefined);
    // While the hedge runs, an ended side turns plain. Once the whole bot has ended, both sides
    // get their colours back.
    return [
      ...sides.map(({ trend, isRunning }) => trendTag(trend, isRunning || !bot.isRunning)),
      leverageTag(long?.leverage ?? short?.leverage),
    ];
  },
  total: (bot) => {
    const hedge = earningHedgeOf(bot);
    if (!hedge) return undefined;
    // An ended hedge keeps its profit without a latest price; a running one needs the price of at
    // least one side.
    const profit = !bot.isRunning || priceOf(hedge) ? hedge.totalProfit : undefined;
    return gain($st('bot_card_total'), profit, bot.quote, hedge.totalProfitPercent);
  },
  figures: (bot) => {
    const hedge = earningHedgeOf(bot);
    if (!hedge) return [];
    const { totalCost, extra_margin: extraMargin } = hedge;
    const floating = !bot.isRunning || priceOf(hedge) ? hedge.unRealizedProfit : undefined;
    // The price figure prefers a latest price, then the closing price of the long grid, or of the
    // short one if there is no long grid.
    return [
      money($st('bot_card_invested'), totalCost + extraMargin, bot.quote),
      gain($st('bot_card_grid_profit'), hedge.gridProfit, bot.quote),
      yearly(bot, hedge.gridProfitPercent, { totalCost, extraMargin }),
      said($st('bot_card_long_range'), rangeText(bot, hedge.long)),
      said($st('bot_card_short_range'), rangeText(bot, hedge.short)),
      latest(bot, priceOf(hedge) || (hedge.long ?? hedge.short)?.closedPrice || 0),
      gain($st('bot_card_floating'), floating, bot.quote),
      said($st('bot_card_trades'), num(hedge.trx_history)),
      // Percentages are of the investment without it.
      ...(extraMargin ? [money($st('grid_futures_dynamic_margin'), extraMargin, bot.quote)] : []),
    ];
  },
  tips: (bot) => {
    const { long, short } = bot.exchangeGridV4FuturesHedgeGridOrder ?? {};
    return bot.isRunning ? hedgeTips(long, short) : [];
  },
  listFigures: undefined,
  hasCurve: true,
  next: undefined,
};
