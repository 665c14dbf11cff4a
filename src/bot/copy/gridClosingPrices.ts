import { GridFuturesTrend, isPriceStop } from '@/base/trade/orderTypes';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import type { GridOrder } from '@/bot/read/spotGridRecord';

// All prices and directions here are those of the traded pair. Coin-margined grids display 1 ÷ price, so one that is displayed as
// long is short here.

const { long, short } = GridFuturesTrend;

/** A copy closes when the price falls or rises to this one. */
export interface ClosingPrice {
  after: 'fall' | 'rise';
  /** Undefined or 0 if the grid has no such stop. */
  price: number | undefined;
}
interface Grid extends Pick<GridOrder, 'stop'> {
  /** Second stop-loss of a neutral grid, the upper one as displayed. */
  stopHigh?: number;
  /** The take-profit. For a neutral grid, it is a number of trades. */
  trailing: number;
}

type StopTypes = Partial<Pick<FuturesGridOrder, 'loss_stop_type' | 'profit_stop_type'>>;

const stopLossesOf = (
  { stop, stopHigh }: Grid,
  trend: GridFuturesTrend,
  isCoinMargined: boolean,
): ClosingPrice[] => {
  if (trend === long) return [{ after: 'fall', price: stop }];
  if (trend === short) return [{ after: 'rise', price: stop }];
  // Neutral grids have one on each side of their range. `stopHigh` is the upper one as displayed. For coin-margined grids, its traded
  // price is the lower one.
  const [lower, upper] = isCoinMargined ? [stopHigh, stop] : [stop, stopHigh];
  return [
    { after: 'fall', price: lower },
    { after: 'rise', price: upper },
  ];
};

const takeProfitsOf = ({ trailing: takeProfit }: Grid, trend: GridFuturesTrend): ClosingPrice[] => {
  if (trend === long) return [{ after: 'rise', price: takeProfit }];
  if (trend === short) return [{ after: 'fall', price: takeProfit }];
  return [];
};

/**
 * Prices at which a grid closes. Stops without a type are prices. Other types refer to the profit of the copy itself, which is 0 at
 * first.
 */
export const closingPricesOfGrid = (
  grid: Grid,
  trend: GridFuturesTrend,
  { loss_stop_type: stopLossType, profit_stop_type: takeProfitType }: StopTypes,
  { isCoinMargined = false } = {},
): ClosingPrice[] => [
  ...(!stopLossType || isPriceStop(stopLossType) ? stopLossesOf(grid, trend, isCoinMargined) : []),
  ...(!takeProfitType || isPriceStop(takeProfitType) ? takeProfitsOf(grid, trend) : []),
];
