import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { stopEntry, type StopResult } from '@/bot/futuresGrid/stopEntry';
import { trendTabToTrend } from '@/bot/futuresGrid/suggestions';
import { GridV4FuturesCreatedOrderTrendTab } from '@/bot/futuresGrid/terms';
import { getConditionDirection } from '@/bot/grid/request';
import { isPositive } from '@/bot/isPositive';
import { oppositeTrend } from '@/bot/read/displayedPair';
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
import { toNumberOrZero } from '@/network/answer/fields';
import type { Numeric } from '@/network/number/SafeDecimal';
import { type Fields, omitEmptyFields } from '@/network/request/requests';

// Converts the form for new futures grids into requests. Coin-margined pairs are traded at 1 ÷ the displayed price and in the
// opposite direction: forms contain displayed prices and directions, requests those of the traded pair.

/** Settings of a trailing range. */
export interface TrailingSettings {
  /** Average of the price that the range follows. Always "sma", the simple moving average. */
  movingIndicatorType?: string;
  /** Interval of the candles, such as "1m". */
  movingIndicatorInterval?: string;
  /** Number of candles. */
  movingIndicatorParam?: string;
  /** How far the price must leave the range before the range moves, as a fraction. */
  movingTrailingUpParam?: string;
}

/** Range, direction and leverage of a futures grid. */
export interface GridShape {
  /**
   * Selected tab of the form: a direction, or `hedging`, for grids that short as much as they hold in coins. `fully_hedging` is
   * excluded, as it has no tab: it is one of the suggestions in the tab `hedging`.
   */
  tab: Exclude<GridV4FuturesCreatedOrderTrendTab, 'fully_hedging'>;
  range: TypedRange;
  /** "arithmetic" or "geometric" spacing of the levels. */
  gridType: string;
  leverage: number;
}

/** Settings of a futures grid, with displayed prices. Contains only what was typed or suggested. */
export interface FuturesGridSettings extends GridShape {
  /** Like the extra margin, in the quote coin of the traded pair. */
  invest: string;
  extraMargin: string;
  trigger: string;
  takeProfit?: StopResult;
  stopLoss?: StopResult;
  moving?: TrailingSettings;
  /** Slippage limit of market orders, as a fraction; empty for no limit. */
  slippage?: string;
  /** The server's category for special grids, such as those with a borrowed coin. Undefined for regular ones. */
  cateType?: CateType;
  /** Id of the bonus that pays for the grid, if any. */
  bonusId?: string;
}

/**
 * If the user creates the same grid again after a lost response, the app recognizes it by a key, so that it isn't created twice.
 * This returns the part of the key for range and leverage. Suggested values change over time, so only the risk of a suggestion
 * counts.
 */
export const shapeDedupeKeyOf = ({
  isCustom,
  risk,
  range,
  gridType,
  leverage,
}: Omit<GridShape, 'tab'> & { isCustom: boolean; risk?: string }) =>
  isCustom ? { range, gridType, leverage } : { risk };

export const modeOf = ({ options }: Pick<ExchangeSymbol, 'options'>): GridFuturesMode =>
  options?.futuresMode ?? GridFuturesMode.normal;

/** Whether the grid shorts as much as it holds in coins, so that no extra margin is required. */
export const isHedging = ({ tab }: Pick<GridShape, 'tab'>): boolean =>
  tab === GridV4FuturesCreatedOrderTrendTab.hedging;

/** Converts a displayed price into one of the traded pair. Empty if there is none. */
export const realPrice = (price: string | undefined, symbol: ExchangeSymbol): string =>
  parseInputPriceToReal(price, tradedDecimals(symbol), modeOf(symbol)) ?? '';

/** Direction in which the traded pair is traded. */
export const tradedTrendOf = ({ tab }: Pick<GridShape, 'tab'>, symbol: ExchangeSymbol): GridFuturesTrend => {
  // Hedging grids are short. The fallback is never used, as all tabs have a direction.
  const trend = trendTabToTrend(tab) ?? GridFuturesTrend.long;
  return modeOf(symbol) === GridFuturesMode.coin_m ? oppositeTrend[trend] : trend;
};

/** Converts the range and direction for the traded pair. Inverted prices swap the limits of the range. */
export const shapeFields = ({ tab, range, gridType, leverage }: GridShape, symbol: ExchangeSymbol) => {
  const isInverted = modeOf(symbol) === GridFuturesMode.coin_m;
  const [priceAtBottom, priceAtTop] = [realPrice(range.bottom, symbol), realPrice(range.top, symbol)];
  return {
    base: symbol.base,
    quote: symbol.quote,
    bottom: isInverted ? priceAtTop : priceAtBottom,
    top: isInverted ? priceAtBottom : priceAtTop,
    // Number of price levels.
    row: toNumberOrZero(range.row),
    grid_type: gridType,
    trend: tradedTrendOf({ tab }, symbol),
    leverage: String(leverage),
  };
};

const fieldsOfStop = (
  side: 'profit_stop' | 'loss_stop',
  stop: StopResult | undefined,
  symbol: ExchangeSymbol,
  trend: GridFuturesTrend,
): Fields => {
  if (!stop) return {};
  const name = side === 'loss_stop' ? ChangeTriggerPriceType.stopLoss : ChangeTriggerPriceType.stopProfit;
  const entry = stopEntry(name, stop, { ...symbol, mode: modeOf(symbol), trend });
  // `high`: the upper stop-loss, which only neutral grids have.
  return omitEmptyFields({
    [side]: entry.value,
    [`${side}_type`]: entry.stop_type,
    [`${side}_high`]: entry.stop_high_price,
    [`${side}_limit_price`]: entry.limit_price,
    [`${side}_limit_high_price`]: entry.limit_high_price,
    [`${side}_sell_model`]: entry[`${side}_sell_model`],
    [`${side}_delay`]: entry.stop_delay || undefined,
  });
};

/** Stops with the field names of create requests. */
const fieldsOfBothStops = (
  { takeProfit, stopLoss }: Pick<FuturesGridSettings, 'takeProfit' | 'stopLoss'>,
  symbol: ExchangeSymbol,
  trend: GridFuturesTrend,
): Fields => ({
  ...fieldsOfStop('profit_stop', takeProfit, symbol, trend),
  ...fieldsOfStop('loss_stop', stopLoss, symbol, trend),
});

/** Extra margin of a grid. Ignores a typed value for hedged grids, which have none. */
export const extraMarginOf = (grid: Pick<FuturesGridSettings, 'tab' | 'extraMargin'>): string =>
  isHedging(grid) ? '' : grid.extraMargin;

/** Fields that both the estimate and the create request contain. `price` is that of the traded pair. */
export const futuresGridFields = (grid: FuturesGridSettings, symbol: ExchangeSymbol, price?: Numeric) => {
  const shape = shapeFields(grid, symbol);
  // The server's name for the trigger price.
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

/** Request for a futures grid. */
export const futuresGridRequest = (
  type: string,
  grid: FuturesGridSettings,
  symbol: ExchangeSymbol,
  price: Numeric,
): Fields => {
  const fields = futuresGridFields(grid, symbol, price);
  const { moving } = grid;
  return omitEmptyFields({
    type,
    ...fields,
    ...fieldsOfBothStops(grid, symbol, fields.trend),
    moving_indicator_type: moving?.movingIndicatorType,
    moving_indicator_interval: moving?.movingIndicatorInterval,
    moving_indicator_param: moving?.movingIndicatorParam,
    moving_trailing_up_param: moving?.movingTrailingUpParam,
    slippage: grid.slippage,
    bonus_id: grid.bonusId,
    investment_from: grid.bonusId && GridFuturesInvestmentFrom.FUTURE_GRID_BONUS,
    ui_invest_coin: symbol.quote,
    // Stored by the server, so that the app knows later how to display the bot.
    ui_extra_data: JSON.stringify({
      mode: modeOf(symbol),
      custom_type: isHedging(grid) ? GridFuturesCustomType.hedging : GridFuturesCustomType.normal,
    }),
  });
};
