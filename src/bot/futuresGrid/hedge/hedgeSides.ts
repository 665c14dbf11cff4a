/*
 * Reads one or both grids of a hedge from a bot's record and prepares them for the details, the
 * closing estimate and the stop sheet. All three functions find a grid through `sideOf`, which
 * gives undefined if the bot is no hedge or lacks that side. The details and the stop sheet pass
 * this undefined on, whereas the closing estimate skips the side. Despite their prefix, the `use`
 * functions call no hooks and keep no state.
 */
import { $st } from '@/base/texts/translate';
import type { GridFuturesTrend } from '@/base/trade/orderTypes';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';

type Side = Exclude<GridFuturesTrend, 'no_trend'>;

const sideOf = ({ exchangeGridV4FuturesHedgeGridOrder: hedge }: ExchangeOrder, trend: Side) => hedge?.[trend];

/** What one grid of a hedge shows in its details; nothing where the hedge has no such grid. */
export const useGHFOrderDetailInfo = ({
  exchangeOrder,
  trend,
}: {
  exchangeOrder: ExchangeOrder;
  trend: Side;
}) => {
  const side = sideOf(exchangeOrder, trend);
  // Names change here: `profit` and `profitPercent` are the grid profit alone, while the `total`
  // fields come from the total profit.
  return (
    side && {
      trendOrder: side,
      isRunning: side.isRunning,
      isConditionAndNotTriggered: side.isConditionAndNotTriggered,
      msg: side.msg,
      profit: side.gridProfit,
      totalProfit: side.totalProfit,
      unRealizedProfit: side.unRealizedProfit,
      profitPercent: side.gridProfitPercent,
      totalProfitPercent: side.totalProfitPercent,
      unRealizedProfitPercent: side.unrealizedProfitPercent,
      gridProfitPercentageWithDrawn: side.grid_profit_percentage,
      totalProfitPercentageWithDrawn: side.total_profit_percentage,
      profitWithDrawn: side.profitWithdrawn,
      totalCost: side.totalCost,
      low: side.low,
      high: side.high,
      number: side.number,
      trx_24h: side.trx_24h,
      trx_history: side.trx_history,
      estimate_liquidation_price_up: side.estimate_liquidation_price_up,
      estimate_liquidation_price_down: side.estimate_liquidation_price_down,
    }
  );
};

interface Closing {
  exchangeOrder: ExchangeOrder;
  /** Both grids, without one. */
  trend?: Side;
  curPrice: Numeric;
  /**
   * A fraction, not a percentage: 0.0005 stands for 0.05%.
   */
  takerFeeRate: Numeric;
}

/** What closing a hedge, or one of its grids, costs and leaves. */
export const useGHFOrderCloseInfo = ({ exchangeOrder, trend, curPrice, takerFeeRate }: Closing) => {
  const trends: readonly Side[] = trend ? [trend] : ['long', 'short'];
  // Missing sides become empty arrays and drop out. If none is left, the sums below are 0, not
  // undefined.
  const sides = trends.flatMap((name) => sideOf(exchangeOrder, name) ?? []);
  const sum = (of: (side: (typeof sides)[number]) => Numeric) =>
    sides.reduce((all, side) => all.plus(of(side)), new SafeDecimal(0));
  // The absolute value is taken for each side, so positions of opposite sign add up instead of
  // cancelling out. At a price of 100 and a rate of 0.0005, positions of 2 and -1 cost 0.1 + 0.05
  // = 0.15.
  const fee = sum(({ position }) => new SafeDecimal(curPrice).times(takerFeeRate).times(position).abs());
  const profit = sum(({ totalProfit }) => totalProfit);
  return {
    estimateClosePositionFee: fee,
    currentTotalProfit: profit,
    currentTotalProfitAfterFee: profit.minus(fee),
  };
};

/**
 * `toFixed` without an argument keeps all decimals and writes no exponent, so 1e-7 becomes
 * "0.0000001".
 */
const plain = (value: Numeric) => new SafeDecimal(value).toFixed();

/** What the sheet for a stop of one grid of a hedge begins with; nothing where the hedge has no such grid. */
export const getGridHedgeFuturesTpSlTrendInfo = (
  exchangeOrder: ExchangeOrder,
  currentTrend: Side,
  type: 'tp' | 'sl',
  avgPricePrecision = 5,
) => {
  const side = sideOf(exchangeOrder, currentTrend);
  if (!side) return undefined;
  // Both kinds of stop get the same three keys, so the caller needn't distinguish them after this
  // point.
  const stop =
    type === 'tp'
      ? { stop_type: side.profit_stop_type, price: side.trailing, delay: side.profitStopDelay }
      : { stop_type: side.loss_stop_type, price: side.stop, delay: side.lossStopDelay };
  return {
    ...stop,
    top: plain(side.high),
    bottom: plain(side.low),
    liquidTitle: $st(
      currentTrend === 'long' ? 'hedge_grid_long_liquid_label' : 'hedge_grid_short_liquid_label',
    ),
    liquidPrice: { up: side.estimate_liquidation_price_up, down: side.estimate_liquidation_price_down },
    avgOpenPrice: NumberCommonUtils.formatterDecimalToStr(
      side.position_open_price,
      avgPricePrecision,
      SafeDecimal.ROUND_CEIL,
    ),
    totalProfit: side.totalProfit,
    totalProfitPercent: side.totalProfitPercent,
    isConditionAndNotTriggered: side.isConditionAndNotTriggered,
    trigger: side.condition ? plain(side.condition) : undefined,
  };
};
