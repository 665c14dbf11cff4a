import { GridFuturesTrend } from '@/base/trade/orderTypes';
import type { Rates } from '@/bot/change/close/fundsCalculation';
import { formTermsOf } from '@/bot/create/formTerms';
import { findPriceIndexInArr as nearestLevelIndex, gridLevels } from '@/bot/grid/levels';
import { initialFundsOf } from '@/bot/grid/spotGrid';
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

/**
 * Balances of a spot grid that has started at a price. Some types borrow funds. For example, a grid trades with 600 USDT, and needs
 * 3 coins at 100 USDT for its sell orders. Without fees:
 *
 * - Grid without a loan: the user invests 600. The balance is 3 coins and 300 USDT.
 * - Leverage grid, with a leverage of 2: the user invests 300, and the grid borrows 300. The balance is the same.
 * - Loan grid, with a leverage of 2: the user deposits 300 as collateral, and the grid borrows 600. It only trades with the loan, so
 *   the balance is 3 coins and 300 + 300 USDT.
 *
 * Short grids borrow coins instead of USDT.
 */
export const openedSpotGrid = (
  { base, quote, orderType }: ExchangeOrder,
  grid: GridOrder,
  price: number,
  { spotFee }: FeeRates,
): Data | undefined => {
  const { borrows } = formTermsOf(orderType);
  const isLoanGrid = borrows === 'loan';
  const { initBaseAmount, initQuoteAmount, trend } = grid;
  const ownValue = initBaseAmount * price + initQuoteAmount;
  const tradedValue = borrows ? ownValue * grid.leverage : ownValue;
  const opening = openingAt({ base, quote }, grid, { amount: tradedValue, price, fee: spotFee });
  if (!opening) return undefined;
  // A loan grid borrows all that it trades with, a leverage grid only what the user hasn't invested. Others borrow nothing: 0.
  const debt = isLoanGrid ? tradedValue : tradedValue - ownValue;
  const isShort = trend === GridFuturesTrend.short;
  const baseDebt = isShort ? debt / price : 0;
  const quoteDebt = isShort ? 0 : debt;
  // The user's own coins are the collateral of a loan grid. Other grids sell them.
  const collateralCoins = isLoanGrid ? initBaseAmount : 0;
  const investedCoins = isLoanGrid ? 0 : initBaseAmount;
  const coinsToSell = opening.orderSize * opening.sellOrders;
  // Negative if the grid has more coins than it needs, and sells the rest.
  const boughtCoins = coinsToSell - baseDebt - investedCoins;
  const fee = Math.abs(boughtCoins) * price * spotFee;
  const baseAmount = coinsToSell + collateralCoins;
  const quoteAmount = initQuoteAmount + quoteDebt - boughtCoins * price - fee;
  return {
    per_volume: opening.orderSize,
    open_price: price,
    base_amount: baseAmount,
    quote_amount: quoteAmount,
    // The same balances without the borrowed coins, to calculate the profit.
    latest_base_amount: baseAmount - baseDebt,
    latest_quote_amount: quoteAmount - quoteDebt,
  };
};

/** Size of the position with which a futures grid starts, as a number of orders. Negative for a short position. */
const ordersInPosition = (
  { cate_type: category, trend }: FuturesGridOrder,
  { buyOrders, sellOrders }: { buyOrders: number; sellOrders: number },
): number => {
  // Covers all coins, and never trades again.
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
