import { filter, firstValueFrom, map, type Observable, ReplaySubject, takeUntil } from 'rxjs';
import { change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { createFollowUp } from '@/change/recovery/followUps';
import { dropFollowUps } from '@/change/recovery/runFollowUp';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { requireLivePrice } from '@/change/requireLivePrice';
import { positionClosedError } from '@/futures/account/livePosition';
import { estimatePayout, isHistoryOrder, openQuantityOf } from '@/futures/oneClick/figures';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import {
  fetchOneClickOrder,
  findAppliedChange,
  oneClickLockKey,
  withPositionRefresh,
} from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { oneClickMessages } from '@/futures/oneClick/orderStatusChanges';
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
  openingOf,
  openOpposite,
  openMissingPosition,
  reverseOneClickFollowUp,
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

/**
 * Reverses a one-click position, such as from long to short: closes it, and invests its payout in the opposite direction.
 *
 * If only the first step succeeds, the user can open the new position later: with the button of the notice about the outcome
 * (`finish`), or, if the app has lost the response or was restarted, when `closingFollowUp` offers it.
 */
export const reverseOneClick = (
  reversal: ReversalParams,
  reportResult: ReversalReport<{ hm_order_id: string }> = reportOutcome(),
): Promise<ChangeOutcome<{ hm_order_id: string }>> => {
  // Price and API key aren't stored: a later attempt uses the current ones.
  const { latestPrice: _, key_id, ...storedReversal } = reversal;
  // Stored with the request that closes the position.
  const closingFollowUp = createFollowUp(reverseOneClickFollowUp, storedReversal);
  // For the notice that the old position is closed, but no new one was opened: its button opens the new one.
  const finish = () => void openMissingPosition({ ...storedReversal, key_id });
  // Once the user has read this notice, the app doesn't offer the new position again after a restart.
  const onRead = () => void dropFollowUps(closingFollowUp);
  return change({
    lockKey: oneClickLockKey(reversal.order.hm_order_id),
    kind: 'futures.reverseOneClick',
    choice: reversal,
    precondition: expectSamePayout(reversal.order),
    // All other values change with the price.
    dedupeBy: ({ order }) => order.hm_order_id,
    steps: async ({ order, latestPrice, ...requestFields }, tools) => {
      const { check } = tools;
      const { hm_order_id: id } = order;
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
          // For this kind, only the response proves that the request has closed the position (see `changeKinds`). If `look` finds
          // a closed position, a stop-loss or another device may have closed it: the opposite one must not be opened then.
          kind: 'futures.reverseOneClickEnd',
          followUp: closingFollowUp,
        }).catch(async (error: unknown) => {
          // The server may have rejected the request because the position had already ended, for example at its stop-loss.
          if (isRejection(error) && isHistoryOrder(await fetchOneClickOrder(id))) throw positionClosedError();
          throw error;
        });
        // The old position is closed. Second step: opens the opposite one with its payout.
        const opening = openingOf({ order, ...requestFields }, await waitForFinalBalance(order, messages));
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
        // Once the new position is open, `closingFollowUp` no longer has to offer it.
        return await openOpposite(tools, opening, closingFollowUp);
      } finally {
        subscription.unsubscribe();
      }
    },
    onOutcome: withPositionRefresh((result: ChangeOutcome<{ hm_order_id: string }>) => {
      // The first request (`done` > 0) has closed the old position, but no new one was opened.
      const isOnlyClosed = result.status !== 'accepted' && result.status !== 'unknown' && result.done > 0;
      reportResult(result, isOnlyClosed ? finish : undefined, onRead);
    }),
  });
};
