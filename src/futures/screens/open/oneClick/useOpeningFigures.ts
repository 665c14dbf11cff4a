import type { InvestInfo } from '@/futures/exits/SimpleFuturesTPSLUtils';
import { type BBOState, useLiveBook } from '@/futures/screens/bestPrice/useBBOState';
import { getBBOPrice } from '@/futures/terms/bboTiers';
import { isWaitingMode } from '@/futures/terms/oneClick';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useDisplayedTicker } from '@/market/ticker/useDisplayedTicker';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '@/order/terms';
import { entryPriceOf } from './checkOpening';
import { type OpeningEntry, feeTypeOfOpening, tradedPriceOf } from './openingEntry';
import { useLiquidationOf } from './useLiquidationOf';

interface Options {
  /** The traded pair. */
  symbol: ExchangeSymbol;
  /** The same pair, except for coin-margined ones: these trade dollars for a coin, but are displayed as the coin in dollars. */
  displayedPair: ExchangeSymbol;
  entry: OpeningEntry;
  /** Whether an order book level sets the price, and which one. "BBO" stands for the best bid and offer. */
  bboState: BBOState;
  leverage: number;
  investInfo: InvestInfo;
}

/** Value and prices of a new position, for both sides. All prices are those of the displayed pair. */
export const useOpeningFigures = (options: Options) => {
  const { symbol, displayedPair, entry, bboState, leverage, investInfo } = options;
  const { mode } = entry;
  const { tier } = bboState;
  const latestPrice = useDisplayedTicker(symbol)?.latest;
  // The price comes from the order book, at the level `tier`, instead of the price field.
  const isPricedByBook = mode === 'Limit' && bboState.isOn;
  // Has displayed prices, although it is loaded for the traded pair.
  const book = useLiveBook(symbol, isPricedByBook);
  const liquidationOf = useLiquidationOf({ symbol, displayedPair, leverage, investInfo, latestPrice });

  const invest = new SafeDecimal(investInfo.invest);
  /** Size of the position in the quote coin of the traded pair. */
  const value = invest.times(leverage);
  /** Investment and additional margin. */
  const totalInvested = invest.plus(investInfo.reverseMargin ?? 0);
  /** Price from the order book. Buying and selling use different sides of it. */
  const bookPriceOf = (side: CustomOrderSide) =>
    book && getBBOPrice(side, tier, book)?.toFixed(displayedPair.precision);
  /** Price of the order: from the order book, as entered, or the latest one for market orders. */
  const orderPriceOf = (side: CustomOrderSide) => {
    if (isPricedByBook) return bookPriceOf(side);
    // Limit and trigger orders wait for the entered price.
    return isWaitingMode(mode) ? entry.price : latestPrice;
  };
  /**
   * Price at which the position will probably be opened: the latest price if it has already reached the limit of the order, or else
   * `orderPriceOf`. Undefined while the order book that sets the limit isn't live.
   */
  const expectedPriceOf = (side: CustomOrderSide) => {
    const price = orderPriceOf(side)?.toString();
    if (!(Number(price) > 0) || !latestPrice) return price;
    return entryPriceOf({ side, mode, price }, latestPrice);
  };
  /**
   * Quantity in the base coin of the traded pair, at the price of the order, even if it will be filled at a better one. Undefined
   * while the price or the investment is missing.
   */
  const quantityOf = (side: CustomOrderSide): SafeDecimal | undefined => {
    const price = orderPriceOf(side) ?? 0;
    if (!(Number(price) > 0) || !value.greaterThan(0)) return undefined;
    return value.div(tradedPriceOf(symbol, price));
  };
  const feeTypeOf = (side: CustomOrderSide) =>
    feeTypeOfOpening({
      mode,
      isPostOnly: entry.isPostOnly && !isPricedByBook,
      side,
      price: orderPriceOf(side),
      curPrice: latestPrice,
    });
  return {
    latestPrice,
    /** The order book level that sets the price instead of the user. */
    level: isPricedByBook ? { tier, priceOf: bookPriceOf } : undefined,
    value,
    totalInvested,
    orderPriceOf,
    expectedPriceOf,
    quantityOf,
    feeTypeOf,
    liquidationOf: (side: CustomOrderSide) => liquidationOf(side, expectedPriceOf(side), feeTypeOf(side)),
  };
};
