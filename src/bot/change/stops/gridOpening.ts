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

/** Balances of a spot grid that has started at a price, possibly with a loan. */
export const openedSpotGrid = (
  { base, quote, orderType }: ExchangeOrder,
  grid: GridOrder,
  price: number,
  { spotFee }: FeeRates,
): Data | undefined => {
  const { borrows } = formTermsOf(orderType);
  const { initBaseAmount, initQuoteAmount, trend } = grid;
  const ownValue = initBaseAmount * price + initQuoteAmount;
  const tradedValue = borrows ? ownValue * grid.leverage : ownValue;
  const opening = openingAt({ base, quote }, grid, { amount: tradedValue, price, fee: spotFee });
  if (!opening) return undefined;
  // A loan grid only trades the loan, and keeps the user's funds as collateral.
  const isLoan = borrows === 'loan';
  const debt = isLoan ? tradedValue : tradedValue - ownValue;
  const isBaseBorrowed = trend === GridFuturesTrend.short;
  const [baseDebt, quoteDebt] = isBaseBorrowed ? [debt / price, 0] : [0, debt];
  // Coins for the sell orders. Borrowed coins and invested ones (except collateral) needn't be bought. If there are more than
  // needed, `bought` is negative: the grid sells the rest.
  const coins = opening.orderSize * opening.sellOrders;
  const bought = coins - baseDebt - (isLoan ? 0 : initBaseAmount);
  const baseAmount = coins + (isLoan ? initBaseAmount : 0);
  const quoteAmount = initQuoteAmount + quoteDebt - bought * price - Math.abs(bought) * price * spotFee;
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

/** Position and margin of a futures grid that has started at a price of the traded pair. */
export const openedFuturesGrid = (
  pair: Pair,
  grid: FuturesGridOrder,
  price: number,
  { futuresFee, futuresMakerFee }: FeeRates,
): Data | undefined => {
  const { leverage, trend, cate_type: category, quote_investment: invested, extra_margin: margin } = grid;
  const amount = invested * leverage;
  const opening = openingAt(pair, grid, { amount, price, fee: futuresMakerFee });
  if (!opening) return undefined;
  const { orderSize, buyOrders, sellOrders } = opening;
  /** Parts of the position at the start, negative for a short one. */
  const partsOf = () => {
    // Covers all coins, and never trades again.
    if (category === CateType.FULLY_HEDGING) return buyOrders + sellOrders;
    if (trend === GridFuturesTrend.long) return sellOrders;
    return trend === GridFuturesTrend.short ? -buyOrders : 0;
  };
  const parts = partsOf();
  // The position opens at the current price, which can cost more than orders at the levels to which its parts belong. The fee is
  // paid from the investment, not from the leveraged amount, so it counts `leverage` times.
  const cost = orderSize * Math.abs(parts) * price * (1 + futuresFee * leverage);
  const size = orderSize * Math.min(1, amount / cost);
  const position = size * parts;
  return {
    per_volume: size,
    open_price: price,
    position,
    position_open_price: price,
    margin_balance: invested + margin - Math.abs(position) * price * futuresFee,
  };
};
