import { filter, firstValueFrom, map, type Observable, ReplaySubject, takeUntil } from 'rxjs';
import { change, type ChangeTools } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { createFollowUp, type FollowUp } from '@/change/recovery/followUps';
import { dropFollowUps } from '@/change/recovery/runFollowUp';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { requireLivePrice } from '@/change/requireLivePrice';
import { positionClosedError } from '@/futures/account/livePosition';
import { isHistoryOrder, openQuantityOf } from '@/futures/oneClick/figures';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import {
  fetchOneClickOrder,
  findAppliedChange,
  oneClickLockKey,
  withPositionRefresh,
} from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { oneClickMessages } from '@/futures/oneClick/orderStatusChanges';
import { estimatePayout } from '@/futures/oneClick/profits';
import { positionLimit } from '@/futures/open/oneClick/usePositionLimit';
import { isPriceStillAcceptable } from '@/futures/open/sharedPrices';
import { DEFAULT_FEE_RATE, feeRateQuery } from '@/futures/pair/feeRates';
import { queryPrice } from '@/futures/pair/queryPrice';
import { unknownFigureError } from '@/futures/unknownFigureError';
import { type Data, toOptionalId } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { isRejection } from '@/network/request/isRejection';
import { userChange$ } from '@/network/user/userChange';
import { tradeError } from '@/order/errors/tradeErrors';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { sendOrder } from '@/order/submit/sendOrder';
import { oppositeOf } from '@/order/terms';
import { expectSamePayout } from './expectSamePayout';
import { type ReversalReport } from './lateReversal';
import {
  stillClosingError,
  type ReversalParams,
  offerOpposite,
  offerOppositeFollowUp,
  openOpposite,
  toOpening,
} from './openOppositeOneClick';
import { waitForOrderClear } from './waitForOrderClear';

/** Rejects before the position is closed, if the opposite one can't be opened. */
const checkInvest = async (order: OneClickOrder, latestPrice: Numeric) => {
  const { base, quote, leverage } = order;
  // The new position uses the same leverage.
  if (!leverage || !Number(leverage)) throw tradeError('TRADE_NOT_HAVE_LEVERAGED_CONFIG');
  const [limit, { taker: takerFeeRate }] = await Promise.all([
    queries.fetch(positionLimit({ base, quote, leverage })),
    queries.fetch(feeRateQuery(`${base}/${quote}`)).catch(() => DEFAULT_FEE_RATE),
  ]);
  const { min_invest: min = '0', max_invest: max } = limit;
  const payout = estimatePayout(order, { latestPrice, takerFeeRate });
  if (payout.isNaN()) throw unknownFigureError();
  // The payout is the new margin: the user can't enter another amount.
  if (payout.lessThan(min)) throw tradeError('TRADE_CHANGED_LEVERAGED_LOW_MARGIN');
  if (max && payout.greaterThan(max)) throw tradeError('TRADE_NOTIONAL_EXCEED_COST');
};

const waitForFinalBalance = async (order: OneClickOrder, messages: Observable<Data>): Promise<string> => {
  // Stops when another user signs in, who must not open this position.
  const cleared = await firstValueFrom(waitForOrderClear(messages, order).pipe(takeUntil(userChange$)));
  if (cleared.status === 'ws') return cleared.amount;
  const latestOrder = await firstValueFrom(OneClickAPI.getOrder(order));
  if (!isHistoryOrder(latestOrder)) throw stillClosingError();
  return latestOrder.quote_amount ?? 'NaN';
};

/** Closes the old position, and returns its final balance. */
const closePosition = async (
  order: OneClickOrder,
  tools: ChangeTools,
  followUp: FollowUp,
): Promise<string> => {
  const { hm_order_id: id } = order;
  // Subscribes first, as the push can arrive before the response.
  const messages = new ReplaySubject<Data>();
  const subscription = oneClickMessages
    .pipe(filter(({ hm_order_id }) => toOptionalId(hm_order_id) === id))
    .subscribe(messages);
  try {
    await sendOrder(tools, {
      lockKey: oneClickLockKey(id),
      request: (requestId) => OneClickAPI.close(id, {}, requestId),
      look: findAppliedChange(id, isHistoryOrder),
      // After a lost response, the outcome of this kind stays unknown (see `changeKinds`), even if the position is found to be closed:
      // a stop-loss or another device may have closed it. The opposite one must not be opened then.
      kind: 'futures.reverseOneClickEnd',
      followUp,
    }).catch(async (error: unknown) => {
      // The server may have rejected the request because the position had already ended, for example at its stop-loss.
      if (isRejection(error) && isHistoryOrder(await fetchOneClickOrder(id))) throw positionClosedError();
      throw error;
    });
    return await waitForFinalBalance(order, messages);
  } finally {
    subscription.unsubscribe();
  }
};

/**
 * Reverses a one-click position, such as from long to short: closes it, and invests its payout in the opposite direction.
 *
 * If only the first step succeeds, the user can open the new position later: with the button of the notice about the outcome, or,
 * if the app has lost the response or was restarted, with that of a later notice.
 */
export const reverseOneClick = (
  reversal: ReversalParams,
  reportResult: ReversalReport<{ hm_order_id: string }> = reportOutcome(),
): Promise<ChangeOutcome<{ hm_order_id: string }>> => {
  // Price and API key aren't stored: a later attempt uses the current ones.
  const { latestPrice: _, key_id, ...storedReversal } = reversal;
  // Stored with the request that closes the position. Offers the new position after a lost response or a restart, until that is open,
  // or the user has closed the notice about the outcome.
  const offerLater = createFollowUp(offerOppositeFollowUp, storedReversal);
  const stopOffering = () => void dropFollowUps(offerLater);
  return change({
    lockKey: oneClickLockKey(reversal.order.hm_order_id),
    kind: 'futures.reverseOneClick',
    choice: reversal,
    precondition: expectSamePayout(reversal.order),
    // All other values change with the price.
    dedupeBy: ({ order }) => order.hm_order_id,
    steps: async ({ order, latestPrice, ...requestFields }, tools) => {
      const { check } = tools;
      const { base, quote } = order;
      /**
       * Stops if the price has become too much worse since the user saw it. Called before both steps: to reverse a long position,
       * closing it and opening the short one are both sales.
       */
      const checkPrice = () =>
        requireLivePrice(queryPrice({ symbol: `${base}/${quote}`, base, quote })).pipe(
          map((price) => {
            if (!isPriceStillAcceptable(oppositeOf(order.side), price, latestPrice))
              throw new OutdatedError();
          }),
        );
      await check(checkPrice);
      await checkInvest(order, latestPrice);
      await check(() =>
        checkSlippageWithWarning({
          pair: { base, quote },
          side: oppositeOf(order.side),
          quantity: openQuantityOf(order).abs().toFixed(),
          quantityType: 'base',
          tradeType: 'futures_close',
        }),
      );
      const finalBalance = await closePosition(order, tools, offerLater);

      const opening = toOpening({ order, ...requestFields }, finalBalance);
      await check(checkPrice);
      await check(() =>
        checkSlippageWithWarning({
          pair: { base, quote },
          side: opening.side,
          quantity: new SafeDecimal(opening.quote_invest).times(order.leverage ?? 1).toFixed(),
          quantityType: 'quote',
          tradeType: 'futures',
        }),
      );
      return openOpposite(tools, opening, { replacedFollowUp: offerLater });
    },
    onOutcome: withPositionRefresh((result: ChangeOutcome<{ hm_order_id: string }>) => {
      // The first request (`done` > 0) has closed the old position, but no new one was opened.
      const isOnlyClosed = result.status !== 'accepted' && result.status !== 'unknown' && result.done > 0;
      // `reportResult` then shows a notice about that, whose button calls `finish`.
      const finish = isOnlyClosed ? () => void offerOpposite({ ...storedReversal, key_id }) : undefined;
      reportResult(result, finish, stopOffering);
    }),
  });
};
