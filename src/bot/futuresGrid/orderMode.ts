import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { CateType, GridFuturesInvestmentFrom } from '@/trade_api/botTerms';
import { useMTSymbol, useMultiMTSymbols, useSCSymbol, useSRSymbols } from '@/trade_api/bots/botSymbols';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';

// What sort of futures bot an order is.

type Order = Pick<ExchangeOrder, 'orderType' | 'exchangeGridV4FuturesOrder'>;

/** Whether its margin is a coin, so that its prices are shown turned over. */
export const isFuturesCMModeByOrder = ({ orderType, exchangeGridV4FuturesOrder: grid }: Order): boolean =>
  orderType === ExchangeOrderType.gridV4Futures && grid?.mode === GridFuturesMode.coin_m;

/** Whether a grid holds as much of its coin as it owes: it earns by trading alone. */
export const isFullyHedgingByOrder = ({ exchangeGridV4FuturesOrder: grid }: Order): boolean =>
  grid?.cate_type === CateType.FULLY_HEDGING;

/** The pairs that a bot trades, for the notices of those that are about to leave the market. */
export const useDelistConfig = (order?: ExchangeOrder) => {
  const { orderType, exchangeGridV4FuturesOrder: grid, exchangeSCOrder: copy } = order ?? {};
  const isFutures =
    orderType === ExchangeOrderType.gridV4Futures ||
    (orderType === ExchangeOrderType.SC && copy?.trade_type === 'futures');
  const isCMMFutures = order !== undefined && isFuturesCMModeByOrder(order);
  const single = [useMTSymbol(order), useSCSymbol(order, isFutures)].find(Boolean);
  const [rebalanced, averaged] = [useSRSymbols(order), useMultiMTSymbols(order)];
  const own: ExchangeSymbol | undefined = isCMMFutures ? grid?.symbolForUI : single;
  return { symbolForUI: own ? [own] : (rebalanced ?? averaged), isFutures, isCMMFutures };
};

/** Whether a bonus has paid for the whole grid. It goes back when that ends, so none of its money can be moved before. */
export const isPaidByBonus = ({ exchangeGridV4FuturesOrder: grid }: ExchangeOrder): boolean =>
  grid?.investment_from === GridFuturesInvestmentFrom.FUTURE_GRID_BONUS;
