import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { stopEntry, type StopResult } from '@/bot/futuresGrid/stopEntry';
import { trendTabToTrend } from '@/bot/futuresGrid/suggestions';
import type { GridV4FuturesCreatedOrderTrendTab } from '@/bot/futuresGrid/terms';
import { getConditionDirection } from '@/bot/grid/request';
import { isPositive } from '@/bot/isPositive';
import { oppositeTrend } from '@/bot/read/futuresGridRecord';
import type { TypedRange } from '@/bot/screens/components/RangeFields';
import {
  type CateType,
  ChangeTriggerPriceType,
  GridFuturesCustomType,
  GridFuturesInvestmentFrom,
} from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parseInputPriceToReal, tradedDecimals } from '@/market/coinMargined/inputPrice';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { numberOf } from '@/network/answer/fields';
import type { Numeric } from '@/network/number/SafeDecimal';
import { type Fields, given } from '@/network/request/ask';

/** By what a range follows the price. */
export interface Moving {
  movingIndicatorType?: string;
  movingIndicatorInterval?: string;
  movingIndicatorParam?: string;
  movingTrailingUpParam?: string;
}

/** Between which prices a futures grid trades, and which way it leans. */
export interface GridShape {
  /** Which way the market may go. */
  tab: Exclude<GridV4FuturesCreatedOrderTrendTab, 'fully_hedging'>;
  range: TypedRange;
  gridType: string;
  leverage: number;
}

/** A futures grid as its user knows it. Prices are shown ones, and nothing but what was typed or proposed. */
export interface ChosenFuturesGrid extends GridShape {
  invest: string;
  extraMargin: string;
  trigger: string;
  takeProfit?: StopResult;
  stopLoss?: StopResult;
  moving?: Moving;
  /** How far from the price it may trade at the market, as a fraction; empty for no limit. */
  slippage?: string;
  cateType?: CateType;
  /** The bonus that pays for it, instead of the user's own money. */
  bonusId?: string;
}

/**
 * What is typed and chosen of a shape. Of a suggested one only how bold it is counts: the rest is made anew now and then, its
 * leverage with its range.
 */
export const shapeWishOf = ({
  isOwn,
  risk,
  range,
  gridType,
  leverage,
}: Omit<GridShape, 'tab'> & { isOwn: boolean; risk?: string }) =>
  isOwn ? { range, gridType, leverage } : { risk };

export const modeOf = ({ options }: Pick<ExchangeSymbol, 'options'>): GridFuturesMode =>
  options?.futuresMode ?? GridFuturesMode.normal;

/** Whether the bot owes as much of its coin as it holds: then it needs no more margin. */
export const isHedging = ({ tab }: Pick<GridShape, 'tab'>): boolean => trendTabToTrend(tab) !== tab;

/** A shown price as its pair is traded; empty for none. */
export const realPrice = (price: string | undefined, symbol: ExchangeSymbol): string =>
  parseInputPriceToReal(price, tradedDecimals(symbol), modeOf(symbol)) ?? '';

/** The one place where a grid's shape is turned into that of the traded pair: coin-margined ones trade at 1 ÷ price. */
export const shapeFields = ({ tab, range, gridType, leverage }: GridShape, symbol: ExchangeSymbol) => {
  const isTurned = modeOf(symbol) === GridFuturesMode.coin_m;
  const trend = trendTabToTrend(tab) ?? GridFuturesTrend.long;
  const [low, high] = [realPrice(range.bottom, symbol), realPrice(range.top, symbol)];
  return {
    base: symbol.base,
    quote: symbol.quote,
    bottom: isTurned ? high : low,
    top: isTurned ? low : high,
    row: numberOf(range.row),
    grid_type: gridType,
    trend: isTurned ? oppositeTrend[trend] : trend,
    leverage: String(leverage),
  };
};

const stopFields = (
  side: 'profit_stop' | 'loss_stop',
  stop: StopResult | undefined,
  symbol: ExchangeSymbol,
  trend: GridFuturesTrend,
): Fields => {
  if (!stop) return {};
  const name = side === 'loss_stop' ? ChangeTriggerPriceType.stopLoss : ChangeTriggerPriceType.stopProfit;
  const entry = stopEntry(name, stop, { ...symbol, mode: modeOf(symbol), trend });
  return given({
    [side]: entry.value,
    [`${side}_type`]: entry.stop_type,
    [`${side}_high`]: entry.stop_high_price,
    [`${side}_limit_price`]: entry.limit_price,
    [`${side}_limit_high_price`]: entry.limit_high_price,
    [`${side}_sell_model`]: entry[`${side}_sell_model`],
    [`${side}_delay`]: entry.stop_delay || undefined,
  });
};

/** The stops of a bot, under the names that creations have for them. */
const stopsFields = (
  { takeProfit, stopLoss }: Pick<ChosenFuturesGrid, 'takeProfit' | 'stopLoss'>,
  symbol: ExchangeSymbol,
  trend: GridFuturesTrend,
): Fields => ({
  ...stopFields('profit_stop', takeProfit, symbol, trend),
  ...stopFields('loss_stop', stopLoss, symbol, trend),
});

/** The margin beside the investment: what was typed before a grid became a hedged one doesn't count. */
export const extraMarginOf = (grid: Pick<ChosenFuturesGrid, 'tab' | 'extraMargin'>): string =>
  isHedging(grid) ? '' : grid.extraMargin;

/** What the servers are asked about a grid, and told when it is created. `price` is that of the traded pair. */
export const futuresGridFields = (grid: ChosenFuturesGrid, symbol: ExchangeSymbol, price?: Numeric) => {
  const shape = shapeFields(grid, symbol);
  const condition = realPrice(grid.trigger, symbol);
  const margin = extraMarginOf(grid);
  return {
    ...shape,
    open_price: price ?? '',
    quote_investment: grid.invest,
    extra_margin: isPositive(margin),
    extra_margin_amount: margin,
    condition,
    condition_direction: getConditionDirection(condition, price),
    cate_type: grid.cateType,
  };
};

/** The request that starts a futures grid. */
export const futuresGridRequest = (
  type: string,
  grid: ChosenFuturesGrid,
  symbol: ExchangeSymbol,
  price: Numeric,
): Fields => {
  const fields = futuresGridFields(grid, symbol, price);
  const { moving } = grid;
  return given({
    type,
    ...fields,
    ...stopsFields(grid, symbol, fields.trend),
    moving_indicator_type: moving?.movingIndicatorType,
    moving_indicator_interval: moving?.movingIndicatorInterval,
    moving_indicator_param: moving?.movingIndicatorParam,
    moving_trailing_up_param: moving?.movingTrailingUpParam,
    slippage: grid.slippage,
    bonus_id: grid.bonusId,
    investment_from: grid.bonusId && GridFuturesInvestmentFrom.FUTURE_GRID_BONUS,
    ui_invest_coin: symbol.quote,
    // By this the app knows later how the bot is shown.
    ui_extra_data: JSON.stringify({
      mode: modeOf(symbol),
      custom_type: isHedging(grid) ? GridFuturesCustomType.hedging : GridFuturesCustomType.normal,
    }),
  });
};
