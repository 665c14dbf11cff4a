import { defer, firstValueFrom, map, switchMap } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { amountDedupeKey } from '@/change/amountDedupeKey';
import { isPriceOutOfTolerance } from '@/change/priceMoves';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import { saveValueBefore, valueBeforeRequest } from '@/change/recovery/valueBeforeRequest';
import type { ChangeOutcome } from '@/change/reportOutcome';
import type { FuturesPosition } from '@/futures/account/customAsset';
import {
  definePositionChange,
  fetchPosition,
  positionLockKey,
  refetchAccount,
} from '@/futures/account/livePosition';
import { findFuturesOrder } from '@/futures/open/manual/findFuturesOrder';
import { postCustomOrder, postTwapOrderApi } from '@/futures/open/manual/postOrder';
import type { FutureOrderRequest } from '@/futures/open/manual/verifyFuturesOrder';
import { refreshCustomOrders } from '@/futures/orders/customOrders';
import type { CreatedOrder } from '@/futures/orders/manualOrder';
import { queryPrice } from '@/futures/pair/queryPrice';
import { queryFinalCashflows } from '@/futures/records/cashflows';
import { totalProfitAfterCosts } from '@/futures/records/realizedResult';
import { mayHaveUsedTrialFunds } from '@/futures/trialFund/usedTrialFunds';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { getSessionNumber } from '@/network/user/userChange';
import { withTimeout } from '@/network/withTimeout';
import { tradeError } from '@/order/errors/tradeErrors';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { farPriceWarning } from '@/order/submit/farPriceWarning';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { submitOrder } from '@/order/submit/submitOrder';
import { TradeValidator } from '@/order/submit/TradeValidator';
import { closeOrderRequest } from './closeOrderRequest';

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

const sizeOf = ({ positionQuantity }: Pick<FuturesPosition, 'positionQuantity'>) =>
  new SafeDecimal(positionQuantity).abs();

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
    valueBeforeRequest(positionLockKey(closing.position.position_id), sent.id) ?? closing.quantity;
  return findFuturesOrder(sent, requestOf({ ...closing, quantity }));
};

/**
 * Precondition of orders that close `quantity` of a position: it still has the same direction, and at least this quantity is open.
 * Other changes, such as of the margin, can't prevent closing.
 */
export const expectSizeCovers = definePositionChange({
  ifUnchanged: (position, quantity: string) => ({
    direction: closeOrderRequest(position).side,
    size: !sizeOf(position).lessThan(quantity),
  }),
  // Sends nothing itself, as a position can be closed by one order or by several: the callers pass the precondition to theirs.
  run: ({ precondition }, _quantity: string) => precondition,
});

/** Milliseconds to wait for the realized profit before the message is shown. */
const waitLimit = 3000;

/**
 * Total profit of a closed position. Undefined if the server doesn't return it in time. Also undefined if trial funds have paid a
 * part of a loss, as the records of the position leave that out.
 */
const totalProfitOf = async ({
  position_id: id,
  symbol,
  created_time,
}: Closing['position']): Promise<SafeDecimal | undefined> => {
  const response = Promise.all([
    firstValueFrom(queryFinalCashflows(id)),
    mayHaveUsedTrialFunds(created_time),
  ]);
  const [flows, isPaidInPart] = await withTimeout(response, waitLimit).catch(() => []);
  if (!flows || isPaidInPart) return undefined;
  // `realized` replaces the realized profit if the cashflows lack it. The total is then unknown.
  return totalProfitAfterCosts(flows, { coin: symbol.split('/')[1] ?? '', realized: 'NaN' });
};

/**
 * Loads the position again before it reports the outcome. Most orders are filled by then, so the message can state that the
 * position is closed, and its profit.
 */
const reportSent = async (
  { position, quantity }: Closing,
  outcome: ChangeOutcome,
  closeProfitText?: CloseProfitText,
) => {
  const session = getSessionNumber();
  const latest = outcome.status === 'accepted' ? await fetchPosition(position.position_id) : position;
  const total = latest || !closeProfitText ? undefined : await totalProfitOf(position);
  // After a sign-out the account is unknown, and the next user must not see this message.
  if (session !== getSessionNumber()) return;
  const titleId = () => {
    if (!latest) return 'position_gone_title';
    // The position has shrunk by at least the quantity of the order.
    const isFilled = !sizeOf(latest).plus(quantity).greaterThan(sizeOf(position));
    return isFilled ? 'sr_reduce_position_success' : 'close_sent';
  };
  const content = latest ? undefined : closeProfitText?.(total);
  reportOrderOutcome({ title: $st(titleId()), content })(outcome);
};

/** Returns a text about the result of closing, or undefined for none. `total`: the position's profit, undefined if unknown. */
export type CloseProfitText = (total?: SafeDecimal) => string | undefined;

interface Terms {
  symbol: ExchangeSymbol;
  latestPrice?: number;
  /** Describes the profit in the message about the closed position. */
  closeProfitText?: CloseProfitText;
}

/**
 * Closes a position or a part of it. `checks` validate the order, `precondition` the position right before sending. After a lost
 * response, `find` searches for the order. At the end, `reportSent` shows the result.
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
        saveValueBefore(positionLockKey(choice.position.position_id), requestId, choice.quantity),
      ).pipe(switchMap(() => postOrder(requestOf(choice), requestId)));
    },
    find: findClosing,
    // Called after a lost response; `afterAccepted` after an accepted order.
    reload: refetchAccount,
    afterAccepted: () => {
      refreshCustomOrders();
      void refetchAccount();
    },
    onOutcome: (outcome) => void reportSent(closing, outcome, closeProfitText),
  });
};
