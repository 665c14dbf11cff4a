import type { FormatNum } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderStatus, GridFuturesTrend, type ReceivedStopType } from '@/base/trade/orderTypes';
import { isPaused } from '@/bot/card/botState';
import { closeOrderTypes, isProfitStop, profitStops } from '@/bot/grid/stopKinds';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { parseRealPriceToDisplay } from '@/market/coinMargined/inputPrice';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// Fields of a grid that end in `ForUI` or `_for_ui` are as displayed: prices of coin-margined pairs are inverted.

interface FieldContext {
  exchangeOrder: ExchangeOrder;
  $num: FormatNum;
}
const missingText = '--';

const priceFormatter = ({ exchangeOrder, $num: num }: FieldContext) => {
  const precision = exchangeOrder.exchangeGridV4FuturesOrder?.symbolForUI?.precision ?? 'default';
  return (price: Numeric | undefined) => num(price, { precision, pad: true, subscriptZeros: true });
};

interface Stop {
  type: 'tp' | 'sl';
  trend: string;
  stopType: ReceivedStopType;
  /**
   * Depends on `stopType`:
   * - `price` and `price_limit`: a price. For neutral grids, the lower stop-loss, or a number of trades as take-profit.
   * - `profit_amount` and `profit_ratio`: a profit, negative for losses.
   */
  triggeredValue?: Numeric;
  /** Upper price for the stop-loss of a neutral grid. */
  triggeredHighValue?: Numeric;
  limitPrice?: Numeric;
  limitHighPrice?: Numeric;
  precision?: number;
  $num: FormatNum;
}

/** Both stop-loss prices of a neutral grid, the upper one first. */
const twoPrices = (up: string, down: string) =>
  [up && `${up} (${$st('grid_futures_sl_stop_up')})`, down && `${down} (${$st('grid_futures_sl_stop_down')})`]
    .filter(Boolean)
    .join('\n');

/**
 * Short text for a take-profit or stop-loss. This is a price, two prices, a profit or a number of trades: see `triggeredValue`.
 * Empty if not set, and "--" if its type is unknown.
 */
export const getTPOrSLStr = (stop: Stop): string => {
  const { type, trend, stopType, triggeredValue, triggeredHighValue, precision, $num: num } = stop;
  const priceText = (value?: Numeric) =>
    isPositive(value)
      ? num(value, { precision: precision ?? 'default', pad: true, subscriptZeros: true })
      : '';
  const withLimit = (limit: Numeric | undefined, value: Numeric | undefined) =>
    isPositive(limit)
      ? $st('futures_grid_stop_at_limit', { price: priceText(value), limit: priceText(limit) })
      : priceText(value);
  if (isProfitStop(stopType))
    return Number(triggeredValue) ? profitStops[stopType].shortText(triggeredValue ?? 0, num) : '';
  if (stopType === 'unknown') return Number(triggeredValue) || Number(triggeredHighValue) ? missingText : '';
  const isNeutral = trend === GridFuturesTrend.no_trend;
  const isLimited = closeOrderTypes[stopType] === 'limit';
  // The take-profit of a neutral grid is a number of trades, unless it has a limit price.
  if (isNeutral && type === 'tp' && !isLimited)
    return isPositive(triggeredValue) ? `${triggeredValue} ${$st('trade_wallet_hot_card_txs')}` : '';
  // Only the stop-loss of a neutral grid has an upper price, too. `price` is then the lower one.
  const [price, upperPrice] = isLimited
    ? [withLimit(stop.limitPrice, triggeredValue), withLimit(stop.limitHighPrice, triggeredHighValue)]
    : [priceText(triggeredValue), priceText(triggeredHighValue)];
  return isNeutral && type === 'sl' ? twoPrices(upperPrice, price) : price;
};

/** Texts for both stops of a grid. Empty if not set. */
export const stopsOf = (grid: FuturesGridOrder, num: FormatNum) => {
  const commonFields = { trend: grid.trendForUI, precision: grid.symbolForUI?.precision, $num: num };
  return {
    takeProfit: getTPOrSLStr({
      ...commonFields,
      type: 'tp',
      stopType: grid.profit_stop_type,
      triggeredValue: grid.trailing_for_ui,
      limitPrice: grid.profit_stop_limit_price_for_ui,
    }),
    stopLoss: getTPOrSLStr({
      ...commonFields,
      type: 'sl',
      stopType: grid.loss_stop_type,
      triggeredValue: grid.stop_for_ui,
      triggeredHighValue: grid.stopHighForUI,
      limitPrice: grid.loss_stop_limit_price_for_ui,
      limitHighPrice: grid.loss_stop_limit_high_price_for_ui,
    }),
  };
};

/** Displayed price at which the total profit would be 0 without further trades. */
const breakEvenOf = (grid: FuturesGridOrder) => {
  const { latestPrice, totalProfit, position, symbolForUI, mode } = grid;
  if (!position || !latestPrice) return undefined;
  // `position` is negative for shorts, so this applies to both directions.
  const price = new SafeDecimal(latestPrice).minus(new SafeDecimal(totalProfit).div(position));
  return parseRealPriceToDisplay(price, symbolForUI?.precision ?? 2, mode);
};

/** Texts for the fields on a futures grid's card that aren't plain numbers. */
export const GFOrderField = {
  getBreakevenPointDisplay: (context: FieldContext): string => {
    const { state, exchangeGridV4FuturesOrder: grid } = context.exchangeOrder;
    // With `tpsl_close_pending`, a triggered stop waits for its limit price, so the position is still open.
    const isOpen = state === ExchangeOrderStatus.submitted || grid?.tpsl_close_pending === true;
    const price = grid && isOpen ? breakEvenOf(grid) : undefined;
    return isPositive(price) ? priceFormatter(context)(price) : missingText;
  },

  getAvgPriceDisplay: (context: FieldContext): string => {
    const grid = context.exchangeOrder.exchangeGridV4FuturesOrder;
    return isPositive(grid?.position_open_price)
      ? priceFormatter(context)(grid?.position_open_price_for_ui)
      : missingText;
  },

  getTPOrSLDisplayInfo: ({ exchangeOrder, $num: num }: FieldContext) => {
    const grid = exchangeOrder.exchangeGridV4FuturesOrder;
    const { takeProfit, stopLoss } = grid ? stopsOf(grid, num) : { takeProfit: '', stopLoss: '' };
    return { takeProfit: takeProfit || missingText, stopLoss: stopLoss || missingText };
  },

  /** Trigger prices for adding funds and reducing the position. */
  getTriggeredAddOrReduceDisplayInfo: (context: FieldContext) => {
    const { invest_in_triggers = [], invest_out_triggers = [] } =
      context.exchangeOrder.exchangeGridV4FuturesOrder ?? {};
    // A grid has at most one trigger of each kind.
    const priceOf = ([first]: typeof invest_in_triggers) =>
      isPositive(first?.condition_for_ui) ? priceFormatter(context)(first.condition_for_ui) : '';
    const additionPrice = priceOf(invest_in_triggers);
    // The server rejects reductions during a pause.
    const reductionPrice = isPaused(context.exchangeOrder) ? '' : priceOf(invest_out_triggers);
    const titleOf = () => {
      if (additionPrice && reductionPrice) return $st('future_bot_order_triggered_add_or_reduce');
      return $st(
        reductionPrice
          ? 'grid_futures_trigger_reduce_position_list_title'
          : 'grid_futures_trigger_add_position_list_title',
      );
    };
    return {
      waitingForInTrigger: additionPrice !== '',
      waitingForOutTrigger: reductionPrice !== '',
      title: titleOf(),
      value: [additionPrice, reductionPrice].filter(Boolean).join('\n') || missingText,
    };
  },

  /** Trigger prices for pausing the grid. */
  getTriggeredPausedDisplayInfo: (context: FieldContext) => {
    const grid = context.exchangeOrder.exchangeGridV4FuturesOrder;
    const textOf = (price: Numeric | undefined, directionName: string) =>
      isPositive(price) ? `${priceFormatter(context)(price)}(${directionName})` : '';
    const value = [
      textOf(grid?.trigger_pause_price_up_for_ui, $st('trade_wallet_price_positive_share_link_title')),
      textOf(grid?.trigger_pause_price_down_for_ui, $st('trade_wallet_price_negative_share_link_title')),
    ]
      .filter(Boolean)
      .join('\n');
    return { hasSetTriggeredPaused: value !== '', value: value || missingText };
  },
};
