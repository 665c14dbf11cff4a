import { OutdatedError } from '@/change/checks';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { checkBookLevel, fetchCurrentPrices, isPriceStillAcceptable } from '@/futures/open/sharedPrices';
import type { FutureUIOrderParams } from './futuresOrder';

// Before an order is sent, its form gets the current prices. This depends on the kind of order:
//
// - Market orders need the current last price. They aren't sent if it is unavailable, or considerably worse than displayed.
// - Orders at a level of the order book (`level`) get the price of that level on arrival. They aren't sent if that price is
//   unavailable, or considerably worse than the displayed one.
// - Orders with a limit from the user are safe at any price. If the current prices are unavailable, they use the displayed ones.
//
// Exception: orders of the first two kinds that only reduce a position (`reduceOnly`) use the displayed prices and skip these checks,
// as the user must always be able to close a position.

type CurrentPrices = ReturnType<typeof fetchCurrentPrices>;

export const fetchPricesFor = async (form: FutureUIOrderParams): CurrentPrices => {
  const { symbol, orderType, reduceOnly, level, curPrice, markPrice } = form;
  const isMarket = CalculateUtils.isFuturesMarket(orderType);
  if (reduceOnly && (isMarket || level)) return { curPrice, markPrice };
  const requiredPrice = isMarket ? 'LASTPRICE' : undefined;
  return fetchCurrentPrices(symbol, form, requiredPrice);
};

/** Updates the prices of a form. Throws if they are considerably worse than the displayed ones. */
export const withCurrentPrices = async (
  form: FutureUIOrderParams,
  currentPrices: CurrentPrices,
): Promise<FutureUIOrderParams> => {
  const { symbol, side, orderType, reduceOnly, level, price, curPrice: displayedPrice } = form;
  const [prices] = await Promise.all([
    currentPrices,
    level && !reduceOnly && checkBookLevel(symbol, side, level.tier, price),
  ]);
  const needsPriceCheck = CalculateUtils.isFuturesMarket(orderType) && !reduceOnly;
  if (needsPriceCheck && !isPriceStillAcceptable(side, prices.curPrice, displayedPrice))
    throw new OutdatedError();
  return { ...form, ...prices };
};
