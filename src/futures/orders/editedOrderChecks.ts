import { catchError, map, timeout } from 'rxjs';
import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { isPriceOutOfTolerance } from '@/change/priceMoves';
import { requireLivePrice } from '@/change/requireLivePrice';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { queryPrice } from '@/futures/pair/queryPrice';
import { unknownFigureError } from '@/futures/unknownFigureError';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { requestOrderBook } from '@/market/depth/requestOrderBook';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { tradeError } from '@/order/errors/tradeErrors';
import type { EditedOrder } from '@/order/submit/editedOrder';
import { farPriceWarning } from '@/order/submit/farPriceWarning';
import { TradeValidator } from '@/order/submit/TradeValidator';
import type { WithoutUnknowns } from '@/order/terms';
import type { CustomFuturesOrder } from './customOrders';

/** Quantity of the new order: the edited one without the filled part. Throws if nothing is left, or less than the minimum. */
export const remainingQuantityOf = (
  order: WithoutUnknowns<CustomFuturesOrder>,
  { price, amount }: EditedOrder,
  symbol: ExchangeSymbol,
) => {
  const remainingQuantity = new SafeDecimal(amount).minus(order.filled);
  if (remainingQuantity.isNaN()) throw unknownFigureError();
  if (!remainingQuantity.greaterThan(0))
    throw {
      code: 'AMOUNT_FILLED',
      message: $st('orders_edit_below_filled', { filled: $stn(order.filled), coin: symbol.baseDisplay }),
    };
  const isClosing = CalculateUtils.isClosePosition(order.side, order.position_side);
  const verifyMax = true;
  const error = TradeValidator.validateLimitQty(
    remainingQuantity,
    symbol,
    price,
    isClosing,
    verifyMax,
    order.filled,
  );
  if (error) throw error;
  return remainingQuantity.toFixed();
};

/** Milliseconds to wait for the order book. */
const bookTimeout = 3000;

/** Asks for confirmation if the new limit would be filled immediately at a worse price. */
export const checkPrice = (
  { side, type }: Pick<WithoutUnknowns<CustomFuturesOrder>, 'side' | 'type'>,
  price: string,
  pair: ExchangeSymbol,
) => {
  const isBuy = side === 'BUY';
  const best$ = requestOrderBook({ base: pair.base, quote: pair.quote, limit: 5 }).pipe(
    timeout(bookTimeout),
    map((book) => (isBuy ? book.asks : book.bids)[0]?.price),
    catchError(() => queryPrice(pair)),
  );
  // A post-only order needs a current price: the exchange would reject it after the old order is cancelled.
  return (type === 'POST' ? requireLivePrice(best$) : best$).pipe(
    map((best) => {
      if (best === undefined) return true;
      if (type === 'POST' && (isBuy ? Number(price) >= best : Number(price) <= best))
        throw tradeError(isBuy ? 'TRADE_LIMIT_POST_PRICE_HIGH' : 'TRADE_LIMIT_POST_PRICE_LOW');
      return isPriceOutOfTolerance(side, price, best) ? farPriceWarning({ pair, side, price }) : true;
    }),
  );
};
