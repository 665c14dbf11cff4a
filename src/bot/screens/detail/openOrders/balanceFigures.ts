import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotPresentation';
import { amountFigure, priceFigure, textFigure, unknownText } from '@/bot/card/figureTexts';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { compactLiquidationText } from '@/bot/futuresGrid/liquidationText';
import { isFuturesCMModeByOrder } from '@/bot/futuresGrid/orderMode';
import { runningGridOf } from '@/bot/grid/runningGrid';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { gridOf } from '@/bot/read/gridOf';
import { isNewerGrid } from '@/bot/read/newerGrids';
import { coinName } from '@/market/pair/coinName';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Position of a futures grid, with its side. For coin-margined grids, a negative value is a short position. */
const positionOf = (bot: ExchangeOrder, grid: FuturesGridOrder): Figure => {
  const { position, trend, latestPrice, symbolForUI } = grid;
  if (isFuturesCMModeByOrder(bot)) {
    // The user sees the pair BTC/USDT, but the server trades the inverted pair "USDT.PERP/BTC". Its price converts the position
    // from USDT into BTC. The sign changes, as a long position in one of these pairs is a short position in the other.
    const value = latestPrice ? new SafeDecimal(position).times(-1).times(latestPrice) : undefined;
    const coin = symbolForUI?.baseDisplay ?? coinName(bot.quote);
    return {
      title: $st('order_detail_place_header_confirmed_value'),
      value: value ? $num(value, { precision: 8 }) : unknownText,
      unit: coin,
    };
  }
  const title = $st('grid_futures_cur_holding_position', { coin: coinName(bot.base) });
  // Without a position, neutral grids show "--" and all others "0".
  if (position === 0) return textFigure(title, trend === 'no_trend' ? undefined : '0');
  if (Number.isNaN(position)) return textFigure(title, undefined);
  const side = $st(position < 0 ? 'tag_position_short' : 'tag_position_long');
  return {
    title,
    value: `${$num(position, { precision: 8 })} (${side})`,
    tone: position < 0 ? 'fall' : 'rise',
  };
};

/** What a grid holds: the position of a futures grid, or both coins of a spot grid. `side` applies to hedges only. */
export const balanceFigures = (bot: ExchangeOrder, side: HedgeSide): Figure[] => {
  const hedgeGrid = bot.exchangeGridV4FuturesHedgeGridOrder?.[side];
  const futures = bot.exchangeGridV4FuturesOrder ?? hedgeGrid;
  // One grid of a hedge can end before the other one.
  const hasEnded = hedgeGrid?.isRunning === false;
  if (futures)
    return [
      positionOf(bot, futures),
      textFigure($st('bot_card_liquidation'), hasEnded ? undefined : compactLiquidationText(futures)),
    ];
  const grid = gridOf(bot);
  if (!grid) return [];
  return [
    amountFigure($st('bot_detail_held', { coin: coinName(bot.base) }), grid.baseAmount, bot.base),
    amountFigure($st('bot_detail_held', { coin: coinName(bot.quote) }), grid.quoteAmount, bot.quote),
    // Records of newer grids contain the break-even price instead of the average cost.
    priceFigure(
      $st(isNewerGrid(bot) ? 'card_field_breakeven' : 'order_average_cost'),
      runningGridOf(bot)?.cost ?? grid.avgOpenPrice,
      bot,
    ),
  ];
};
