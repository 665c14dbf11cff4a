import { defer, firstValueFrom, map, switchMap } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { amountDedupeKey } from '@/change/amountDedupeKey';
import { isFarPrice } from '@/change/priceMoves';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import { saveValueBefore, valueBeforeRequest } from '@/change/recovery/valueBeforeRequest';
import type { ChangeOutcome } from '@/change/reportOutcome';
import type { FuturesPosition } from '@/futures/account/customAsset';
import {
  positionGone,
  positionLockKey,
  readPosition,
  refetchAccount,
  sizeUnknown,
} from '@/futures/account/livePosition';
import { findFuturesOrder } from '@/futures/open/byHand/createFutureOrder';
import { postCustomOrder, postTwapOrderApi } from '@/futures/open/byHand/postOrder';
import type { FutureOrderRequest } from '@/futures/open/byHand/verifyFuturesOrder';
import { refreshCustomOrders } from '@/futures/orders/customOrders';
import { queryPrice } from '@/futures/pair/queryPrice';
import { askCashflows, broughtBy } from '@/futures/records/positionRecords';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { withTimeout } from '@/network/withTimeout';
import { tradeError } from '@/order/errors/tradeErrors';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { doubtFarPrice } from '@/order/submit/doubtFarPrice';
import type { CreatedOrder } from '@/order/submit/postOrder';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { submitOrder } from '@/order/submit/submitOrder';
import { TradeValidator } from '@/order/submit/TradeValidator';
import { closeRequest } from './closeRequest';

/** How much of a position is closed. */
export interface ClosedPart {
  /** Without a sign. */
  quantity: string;
  /** Where a share was chosen, by which the next press is then known: see `amountDedupeKey`. */
  share?: number;
}

export interface Closing extends ClosedPart {
  position: Pick<FuturesPosition, 'position_id' | 'symbol' | 'positionQuantity'>;
  /** The limit; without it the order closes at market prices. */
  price?: string;
}

/** Names the side that it closes, so that it can never open one. */
const requestOf = ({ position, quantity, price }: Closing): FutureOrderRequest => {
  const signed = new SafeDecimal(position.positionQuantity).isNegative() ? `-${quantity}` : quantity;
  const { qty, ...request } = closeRequest({ ...position, positionQuantity: signed });
  return price === undefined ? { ...request, qty } : { ...request, type: 'LIMIT', price, amount: qty };
};

const verifySize = ({ quantity, price }: Closing, symbol: ExchangeSymbol) => {
  if (!new SafeDecimal(quantity).greaterThan(0)) throw tradeError('TRADE_NO_INVEST');
  if (price === undefined) return;
  if (!new SafeDecimal(price).greaterThan(0)) throw tradeError('TRADE_NO_LIMIT_PRICE');
  const error = TradeValidator.validateLimitQty(new SafeDecimal(quantity), symbol, price, true);
  if (error) throw error;
};

/** The order that a closing has placed before, by the quantity that went out then: of a share, it may be another one by now. */
const findClosing = (closing: Closing, sent: SentRequest) => {
  const quantity =
    valueBeforeRequest(positionLockKey(closing.position.position_id), sent.id) ?? closing.quantity;
  return findFuturesOrder(sent, requestOf({ ...closing, quantity }));
};

/** A stop, or another device, may have been faster. */
export const verifyHeld = async ({ position, quantity }: Pick<Closing, 'position' | 'quantity'>) => {
  const held = await readPosition(position.position_id);
  if (!held) throw positionGone();
  const most = new SafeDecimal(held.positionQuantity).abs();
  if (most.isNaN()) throw sizeUnknown();
  if (most.lessThan(quantity)) throw tradeError('CLOSE_POSITION_MORE_THAN_CAN_BUY');
  return true;
};

/** Milliseconds that the message waits for the sum that was booked. */
const waitLimit = 3000;

/** What a position that has ended brought all in all; nothing where the exchange doesn't tell it in time. */
const bookedBy = async ({
  position_id: id,
  symbol,
}: Closing['position']): Promise<SafeDecimal | undefined> => {
  const told = firstValueFrom(askCashflows([id], true)).then((flows) => flows[id]);
  const flows = await withTimeout(told, waitLimit).catch(() => undefined);
  return flows && broughtBy(flows, { coin: symbol.split('/')[1] ?? '', realized: 'NaN' });
};

/** At market prices, most are closed by the time that this can be told. */
const tellSent = async ({ position, price }: Closing, end: ChangeOutcome, broughtText?: BroughtText) => {
  if (price !== undefined) return reportOrderOutcome($st('close_sent_limit'))(end);
  const isClosed = end.end === 'accepted' && !(await readPosition(position.position_id));
  const content = isClosed ? broughtText?.(await bookedBy(position)) : undefined;
  reportOrderOutcome({ title: $st(isClosed ? 'position_gone_title' : 'close_sent_market'), content })(end);
};

/** Says what closing has brought, given all that the position has; nothing where nobody knows that. */
export type BroughtText = (total?: SafeDecimal) => string | undefined;

interface Terms {
  symbol: ExchangeSymbol;
  latestPrice?: number;
  broughtText?: BroughtText;
}

/** Closes a position or a part of it. */
export const closeByHand = (
  closing: Closing,
  { symbol, latestPrice, broughtText }: Terms,
): Promise<ChangeOutcome<CreatedOrder>> => {
  const pair = { base: symbol.base, quote: symbol.quote };
  const { side } = closeRequest(closing.position);
  return submitOrder<Closing, CreatedOrder>({
    lockKey: positionLockKey(closing.position.position_id),
    pair: undefined,
    what: 'futures.close',
    choice: closing,
    dedupeBy: ({ quantity, share, price }) => [amountDedupeKey(quantity, share), price],
    checks: [
      (chosen) => verifySize(chosen, symbol),
      verifyHeld,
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
          map(
            (latest = latestPrice) =>
              latest === undefined ||
              !isFarPrice(side, price, latest) ||
              doubtFarPrice({ pair, side, price }),
          ),
        );
      },
    ],
    send: (chosen, once) =>
      defer(() => saveValueBefore(positionLockKey(chosen.position.position_id), once, chosen.quantity)).pipe(
        switchMap(() =>
          (chosen.price === undefined ? postTwapOrderApi : postCustomOrder)(requestOf(chosen), once),
        ),
      ),
    find: findClosing,
    reload: refetchAccount,
    after: () => {
      refreshCustomOrders();
      void refetchAccount();
    },
    tell: (end) => void tellSent(closing, end, broughtText),
  });
};
