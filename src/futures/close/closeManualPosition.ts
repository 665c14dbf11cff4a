import { defer, map, switchMap } from 'rxjs';
import { amountDedupeKey } from '@/change/amountDedupeKey';
import { isPriceOutOfTolerance } from '@/change/priceMoves';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import { readRequestValue, saveRequestValue } from '@/change/recovery/requestValues';
import type { ChangeOutcome } from '@/change/reportOutcome';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { positionLockKey, refetchAccount } from '@/futures/account/livePosition';
import { findFuturesOrder } from '@/futures/open/manual/findFuturesOrder';
import { postCustomOrder, postTwapOrderApi } from '@/futures/open/manual/postOrder';
import type { FutureOrderRequest } from '@/futures/open/manual/verifyFuturesOrder';
import { refreshCustomOrders } from '@/futures/orders/customOrders';
import type { CreatedOrder } from '@/futures/orders/manualOrder';
import { queryPrice } from '@/futures/pair/queryPrice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { tradeError } from '@/order/errors/tradeErrors';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { farPriceWarning } from '@/order/submit/farPriceWarning';
import { submitOrder } from '@/order/submit/submitOrder';
import { TradeValidator } from '@/order/submit/TradeValidator';
import { closeOrderRequest } from './closeOrderRequest';
import { expectSizeCovers } from './expectSizeCovers';
import { type CloseProfitText, reportManualClose } from './reportManualClose';

export interface ClosedPart {
  /** Unsigned. */
  quantity: string;
  /** Set if the user chose a share of the position, such as 0.5 for 50%, instead of a quantity. */
  share?: number;
}

export interface Closing extends ClosedPart {
  position: FuturesPosition;
  /** Limit price. Without it, this is a market order. */
  price?: string;
}

/** Specifies the position side, so that the order can never open a position. */
const requestOf = ({ position, quantity, price }: Closing): FutureOrderRequest => {
  const signedQuantity = new SafeDecimal(position.positionQuantity).isNegative() ? `-${quantity}` : quantity;
  const { qty, ...request } = closeOrderRequest({ ...position, positionQuantity: signedQuantity });
  // Limit orders have the quantity as `amount`, market orders as `qty`.
  return price === undefined ? { ...request, qty } : { ...request, type: 'LIMIT', price, amount: qty };
};

const verifySize = ({ quantity, price }: Closing, symbol: ExchangeSymbol) => {
  if (!new SafeDecimal(quantity).greaterThan(0)) throw tradeError('TRADE_NO_INVEST');
  if (price === undefined) return;
  if (!new SafeDecimal(price).greaterThan(0)) throw tradeError('TRADE_NO_LIMIT_PRICE');
  // Closing orders have no minimum value.
  const reduceOnly = true;
  const error = TradeValidator.validateLimitQty(new SafeDecimal(quantity), symbol, price, reduceOnly);
  if (error) throw error;
};

/** Finds the order of an earlier attempt by the quantity sent then. The same share can be another quantity now. */
const findClosing = (closing: Closing, sent: SentRequest) => {
  const quantity =
    readRequestValue(positionLockKey(closing.position.position_id), sent.id) ?? closing.quantity;
  return findFuturesOrder(sent, requestOf({ ...closing, quantity }));
};

interface Terms {
  symbol: ExchangeSymbol;
  latestPrice?: number;
  /** Describes the profit in the message about the closed position. */
  closeProfitText?: CloseProfitText;
}

/**
 * Closes a position or a part of it. `checks` validate the order, `precondition` the position right before sending. After a lost
 * response, `find` searches for the order. At the end, `reportManualClose` shows the result.
 */
export const closeManualPosition = (
  closing: Closing,
  { symbol, latestPrice, closeProfitText }: Terms,
): Promise<ChangeOutcome<CreatedOrder>> => {
  const pair = { base: symbol.base, quote: symbol.quote };
  const { side } = closeOrderRequest(closing.position);
  return submitOrder<Closing, CreatedOrder>({
    lockKey: positionLockKey(closing.position.position_id),
    // Closing is also allowed while the pair is under maintenance.
    pair: undefined,
    kind: 'futures.close',
    choice: closing,
    precondition: expectSizeCovers(closing.position, closing.quantity),
    // Recognizes the same order if the user repeats it after a lost response. If they chose a share of the position, the share
    // counts, as it can be another quantity by then.
    dedupeBy: ({ quantity, share, price }) => [amountDedupeKey(quantity, share), price],
    checks: [
      (choice) => verifySize(choice, symbol),
      ({ quantity, price }) => {
        if (price === undefined)
          return checkSlippageWithWarning({
            pair,
            side,
            quantity,
            quantityType: 'base',
            tradeType: 'futures_close',
          });
        return queryPrice(symbol).pipe(
          map((latest = latestPrice) => {
            // Without a price to compare with, the order passes the check.
            if (latest === undefined || !isPriceOutOfTolerance(side, price, latest)) return true;
            return farPriceWarning({ pair, side, price });
          }),
        );
      },
    ],
    send: (choice, requestId) => {
      // Market orders can have any size: the exchange fills those above its market limit in slices.
      const postOrder = choice.price === undefined ? postTwapOrderApi : postCustomOrder;
      // Stores the quantity for `findClosing`.
      return defer(() =>
        saveRequestValue(positionLockKey(choice.position.position_id), requestId, choice.quantity),
      ).pipe(switchMap(() => postOrder(requestOf(choice), requestId)));
    },
    find: findClosing,
    // Called after a lost response; `afterAccepted` after an accepted order.
    reload: refetchAccount,
    afterAccepted: () => {
      refreshCustomOrders();
      void refetchAccount();
    },
    onOutcome: (outcome) => void reportManualClose(closing, outcome, closeProfitText),
  });
};
