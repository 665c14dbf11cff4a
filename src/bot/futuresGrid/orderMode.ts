import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { CateType, GridFuturesCustomType, GridFuturesInvestmentFrom } from '@/bot/terms';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';

// What sort of futures bot an order is.

type Order = Pick<ExchangeOrder, 'exchangeGridV4FuturesOrder'>;

/** Whether its margin is a coin, so that its prices are shown turned over. */
export const isFuturesCMModeByOrder = ({ exchangeGridV4FuturesOrder: grid }: Order): boolean =>
  grid?.mode === GridFuturesMode.coin_m;

/** The same, but for grids that have borrowed their coin. */
export const isPureCMModeByOrder = (order: Order): boolean => {
  const borrowed: unknown[] = [CateType.LOAN_GRID, CateType.LEVERAGE_GRID];
  return isFuturesCMModeByOrder(order) && !borrowed.includes(order.exchangeGridV4FuturesOrder?.cate_type);
};

/** Whether a grid owes no more than it holds: no price can take its money. */
export const isHedged = ({ customType }: Pick<FuturesGridOrder, 'customType'>): boolean =>
  customType === GridFuturesCustomType.hedging;

/** Whether a grid holds as much of its coin as it owes: it earns by trading alone. */
export const isFullyHedgingByOrder = ({ exchangeGridV4FuturesOrder: grid }: Order): boolean =>
  grid?.cate_type === CateType.FULLY_HEDGING;

/** Whether a bonus has paid for the whole grid. It goes back when that ends, so none of its money can be moved before. */
export const isPaidByBonus = ({ exchangeGridV4FuturesOrder: grid }: ExchangeOrder): boolean =>
  grid?.investment_from === GridFuturesInvestmentFrom.FUTURE_GRID_BONUS;
