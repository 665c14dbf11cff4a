import { GridFuturesTrend } from '@/base/trade/orderTypes';
import type { Rates } from '@/bot/change/close/fundsCalculation';
import { formTermsOf } from '@/bot/create/formTerms';
import { initialFundsOf } from '@/bot/grid/initialFunds';
import { findPriceIndexInArr as nearestLevelIndex, gridLevels } from '@/bot/grid/levels';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import type { GridOrder } from '@/bot/read/spotGridRecord';
import { CateType } from '@/bot/terms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { Data } from '@/network/answer/fields';

// Stop forms show the profit or loss that a grid would have at the stop. For a grid that still waits for its trigger price, this
// file estimates what it holds after its first trade there. The results have the names of the fields in its record.

/** Fee rates as fractions. `NaN` while loading. */
export interface FeeRates extends Pick<Rates, 'spotFee' | 'futuresFee'> {
  /** Rate for the orders of futures grids. Their positions are opened and closed at `futuresFee`. */
  futuresMakerFee: number;
}

type Pair = Pick<ExchangeOrder, 'base' | 'quote'>;

/** Distributes an amount of the quote coin among the levels of a grid. */
const openingAt = (
  { base, quote }: Pair,
  { high, low, number, gridType }: Pick<GridOrder, 'high' | 'low' | 'number' | 'gridType'>,
  funds: { amount: number; price: number; fee: number },
) => {
  const range = { top: String(high), bottom: String(low), count: String(number), gridType: gridType ?? '' };
  const levels = gridLevels(range)?.levels;
  const funding = initialFundsOf({
    ...range,
    symbol: { base, amount: SymbolDataProvider.getSymbol(base, quote)?.amount ?? 8 },
    earnCoin: quote,
    invest: String(funds.amount),
    currentPrice: funds.price,
    fee: funds.fee,
  });
  if (!levels || !funding) return undefined;
  const buyOrders = nearestLevelIndex(levels, funds.price);
  return {
    orderSize: funding.orderSize.toNumber(),
    buyOrders,
    sellOrders: levels.length - 1 - buyOrders,
  };
};

interface Funds {
  base: number;
  quote: number;
}
const noFunds: Funds = { base: 0, quote: 0 };

/** Funds of a spot grid before its first trade. */
interface StartFunds {
  /** The user's funds with which the grid trades. */
  invested: Funds;
  borrowed: Funds;
  /** The user's funds that only secure the loan. They are part of the grid's balance. */
  collateral: Funds;
  /** Value of `invested` and `borrowed` in the quote coin. */
  tradedValue: number;
}

/** Examples: the user has 300 USDT, and chooses a leverage of 2 if the grid borrows funds. */
const startFundsOf = (orderType: string, grid: GridOrder, price: number): StartFunds => {
  const own: Funds = { base: grid.initBaseAmount, quote: grid.initQuoteAmount };
  const ownValue = own.base * price + own.quote;
  const { borrows } = formTermsOf(orderType);
  // Trades with the user's 300 USDT.
  if (!borrows) return { invested: own, borrowed: noFunds, collateral: noFunds, tradedValue: ownValue };

  const tradedValue = ownValue * grid.leverage;
  /** Short grids borrow coins to sell, long ones the quote coin. */
  const borrow = (value: number): Funds =>
    grid.trend === GridFuturesTrend.short ? { base: value / price, quote: 0 } : { base: 0, quote: value };
  // Loan grid: borrows 600 USDT, and trades with these only. The user's 300 USDT are the collateral.
  if (borrows === 'loan')
    return { invested: noFunds, borrowed: borrow(tradedValue), collateral: own, tradedValue };
  // Leverage grid: borrows 300 USDT, and trades with 600.
  return { invested: own, borrowed: borrow(tradedValue - ownValue), collateral: noFunds, tradedValue };
};

/** Balances of a spot grid that has started at a price, where it buys the coins for its sell orders. */
export const openedSpotGrid = (
  { base, quote, orderType }: ExchangeOrder,
  grid: GridOrder,
  price: number,
  { spotFee }: FeeRates,
): Data | undefined => {
  const { invested, borrowed, collateral, tradedValue } = startFundsOf(orderType, grid, price);
  const opening = openingAt({ base, quote }, grid, { amount: tradedValue, price, fee: spotFee });
  if (!opening) return undefined;
  const coinsToSell = opening.orderSize * opening.sellOrders;
  // Negative if the grid has more coins than it needs, and sells the rest.
  const boughtCoins = coinsToSell - borrowed.base - invested.base;
  const fee = Math.abs(boughtCoins) * price * spotFee;
  const baseAmount = coinsToSell + collateral.base;
  const quoteAmount = invested.quote + collateral.quote + borrowed.quote - boughtCoins * price - fee;
  return {
    per_volume: opening.orderSize,
    open_price: price,
    base_amount: baseAmount,
    quote_amount: quoteAmount,
    // The same balances without the borrowed funds, to calculate the profit.
    latest_base_amount: baseAmount - borrowed.base,
    latest_quote_amount: quoteAmount - borrowed.quote,
  };
};

/** Size of the position with which a futures grid starts, as a number of orders. Negative for a short position. */
const ordersInPosition = (
  { cate_type: category, trend }: FuturesGridOrder,
  { buyOrders, sellOrders }: { buyOrders: number; sellOrders: number },
): number => {
  // Never trades afterwards, so its position covers all coins from the start.
  if (category === CateType.FULLY_HEDGING) return buyOrders + sellOrders;
  // Has the coins for its sell orders.
  if (trend === GridFuturesTrend.long) return sellOrders;
  // Has sold what its buy orders buy back.
  if (trend === GridFuturesTrend.short) return -buyOrders;
  // Neutral grids start without a position.
  return 0;
};

/** Position and margin of a futures grid that has started at a price of the traded pair. */
export const openedFuturesGrid = (
  pair: Pair,
  grid: FuturesGridOrder,
  price: number,
  { futuresFee, futuresMakerFee }: FeeRates,
): Data | undefined => {
  const { leverage, quote_investment: invested, extra_margin: margin } = grid;
  const amount = invested * leverage;
  const opening = openingAt(pair, grid, { amount, price, fee: futuresMakerFee });
  if (!opening) return undefined;
  const orders = ordersInPosition(grid, opening);
  const value = opening.orderSize * Math.abs(orders) * price;
  // The fee is paid from the investment, and each USDT of it would have paid for a position of `leverage` USDT.
  const requiredAmount = value * (1 + futuresFee * leverage);
  // The whole position opens at the current price, which can cost more than orders at the levels of the grid. If the amount isn't
  // enough, all orders become smaller.
  const orderSize = opening.orderSize * Math.min(1, amount / requiredAmount);
  const position = orderSize * orders;
  return {
    per_volume: orderSize,
    open_price: price,
    position,
    position_open_price: price,
    margin_balance: invested + margin - Math.abs(position) * price * futuresFee,
  };
};
