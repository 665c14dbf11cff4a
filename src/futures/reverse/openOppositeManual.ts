import {
  catchError,
  defer,
  EMPTY,
  exhaustMap,
  first,
  firstValueFrom,
  map,
  type Observable,
  of,
  switchMap,
  take,
  takeUntil,
  timer,
} from 'rxjs';
import type { CreateOrderVerify } from '@/account/verification/order/verifyHeldOrder';
import { verifyOrderLazily } from '@/account/verification/order/verifyOrderLazily';
import { $st } from '@/base/texts/translate';
import { change, type ChangeTools } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { createFollowUp, defineFollowUp, type FollowUp } from '@/change/recovery/followUps';
import { type ChangeOutcome } from '@/change/reportOutcome';
import { customAssets } from '@/futures/account/futuresAccount';
import { positionLockKey, refetchAccount } from '@/futures/account/livePosition';
import { findFuturesOrder } from '@/futures/open/manual/findFuturesOrder';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { getHistoryOrders } from '@/futures/orders/customOrders';
import type { CreatedOrder } from '@/futures/orders/manualOrder';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { userChange$ } from '@/network/user/userChange';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { confirmDelayedOrder } from '@/order/submit/confirmDelayedOrder';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { sendOrder } from '@/order/submit/sendOrder';
import { confirmLateOpening, reversalNameOf } from './lateReversal';
import { type SizedRequest } from './reverseRequests';

// Second half of reversing a manual futures position, such as from long to short: a closing order closes the old position, then an
// opening order opens the opposite one.
//
// After the closing order, `reverseManual` calls `waitUntilFilled`, `checkBook` and `openOpposite`. If they fail, `offerOpposite`
// repeats them later, after asking the user.
//
// Each order is stored with a follow-up, which runs when the order is found after a lost response or a restart:
//
// - Closing order: `offerOppositeFollowUp` calls `offerOpposite`.
// - Opening order: `reportOppositeFollowUp` only reports that the position was opened.

/** Interval in milliseconds and maximum number of requests while waiting for the fill. */
const fillPolling = { interval: 500, maxRequests: 20 };
const maxAccountReads = 5;

/**
 * Waits until the order that closes the old position is filled. Throws if it ends partially filled, or isn't in the history after
 * 20 requests.
 */
export const waitUntilFilled = async ({ id }: CreatedOrder, { symbol, amount }: SizedRequest) => {
  const endedOrder = await firstValueFrom(
    timer(0, fillPolling.interval).pipe(
      take(fillPolling.maxRequests),
      exhaustMap(() => getHistoryOrders({ symbol, limit: 50 }).pipe(catchError(() => EMPTY))),
      map(({ rows }) => rows.find((order) => order.id === id)),
      first((order) => order !== undefined, undefined),
      // Stops when another user signs in, who must not open this position.
      takeUntil(userChange$),
    ),
  );
  // Without a confirmed fill, the old position may still exist.
  if (!endedOrder || !new SafeDecimal(endedOrder.filled).greaterThanOrEqualTo(amount))
    throw { code: 'POSITION_STILL_CLOSING', message: $st('one_click_still_closing') };
};

/** Asks for confirmation if the order is so large that it would move the price too far. */
export const checkBook = async (
  { check }: Pick<ChangeTools, 'check'>,
  { symbol, side, amount }: SizedRequest,
) => {
  const pair = SymbolDataProvider.getSymbol(symbol);
  if (!pair) return;
  await check(() =>
    checkSlippageWithWarning({
      pair,
      side,
      quantity: amount,
      quantityType: 'base',
      tradeType: 'futures',
    }),
  );
};

/**
 * Called if the server has held the opening order until the user has verified it. That takes time, so this asks whether to send
 * the order at the current price, and first warns if it would now move the price too far.
 */
const confirmAfterVerification = ({ symbol, side, amount }: SizedRequest): Observable<boolean> => {
  const pair = SymbolDataProvider.getSymbol(symbol);
  if (!pair) return of(false);
  const order = { pair, side, amount };
  return checkSlippageWithWarning({
    ...order,
    quantity: amount,
    quantityType: 'base',
    tradeType: 'futures',
  }).pipe(
    switchMap((checkResult) => (checkResult === true ? of(true) : checkResult.ask())),
    switchMap((isAccepted) => (isAccepted ? confirmDelayedOrder(order) : of(false))),
  );
};

interface Reversal {
  positionId: string;
  close: SizedRequest;
  open: SizedRequest;
}

/** Reports the opening order, if it is found after a lost response or a restart. */
export const reportOppositeFollowUp = defineFollowUp({
  kind: 'futures.openReversed',
  find: ({ open }: Pick<Reversal, 'open'>, sent) => findFuturesOrder(sent, open),
  noticeTitle: ({ open }) => reversalNameOf(SymbolDataProvider.getSymbol(open.symbol)),
  noticeText: () => $st('reverse_done'),
});

/**
 * Throws if another device has opened a position since: in one-way mode ("BOTH"), the opening order would first close it. Reads
 * the account several times, as it can still contain the old position for a moment after the fill.
 */
const verifyNoPosition = async ({ symbol, position_side }: SizedRequest) => {
  if (position_side !== 'BOTH') return;
  const hasNone = await firstValueFrom(
    timer(0, fillPolling.interval).pipe(
      take(maxAccountReads),
      exhaustMap(async () => {
        await refetchAccount();
        const asset = customAssets.read();
        return asset !== undefined && !asset.positionMap[symbol]?.length;
      }),
      first((isEmpty) => isEmpty, false),
    ),
  );
  if (!hasNone) throw { code: 'POSITION_OPENED_SINCE', message: $st('reverse_opened_elsewhere') };
};

/** Sends the order that opens the opposite position. */
export const openOpposite = (
  tools: ChangeTools,
  { positionId, open }: Reversal,
  askUserToVerify: CreateOrderVerify,
  followUp: FollowUp,
) =>
  sendOrder(tools, {
    lockKey: positionLockKey(positionId),
    request: (requestId, txnID) =>
      defer(() => verifyNoPosition(open)).pipe(switchMap(() => postCustomOrder(open, requestId, txnID))),
    look: (sent) => findFuturesOrder(sent, open),
    askUserToVerify,
    askAgain: () => confirmAfterVerification(open),
    followUp,
  });

/**
 * The old position is closed, but the user has no new one yet: offers to open it at the current price. `replacedFollowUp`: the
 * `offerOppositeFollowUp` that has called this, if any. It stays stored until the opening order is accepted.
 */
export const offerOpposite = (
  reversal: Reversal,
  closed: CreatedOrder,
  replacedFollowUp?: FollowUp,
): Promise<ChangeOutcome<CreatedOrder>> => {
  const reportLater = createFollowUp(reportOppositeFollowUp, { open: reversal.open }, { replacedFollowUp });
  return change({
    lockKey: positionLockKey(reversal.positionId),
    kind: 'futures.openReversed',
    choice: reversal,
    precondition: noPrecondition('asks about the new position after the old one was closed'),
    dedupeBy: ({ open }) => open,
    steps: async (choice, tools) => {
      const { close, open } = choice;
      await waitUntilFilled(closed, close);
      const { symbol, side, amount } = open;
      const pair = SymbolDataProvider.getSymbol(symbol);
      await tools.askUser(confirmLateOpening({ side, amount, coin: pair?.baseDisplay ?? '' }));
      await checkBook(tools, open);
      return openOpposite(tools, choice, verifyOrderLazily, reportLater);
    },
    onOutcome: reportOrderOutcome($st('reverse_done')),
  });
};

/** Offers to open the opposite position, if the closing order is found after a lost response or a restart. */
export const offerOppositeFollowUp = defineFollowUp({
  kind: 'futures.reverse',
  find: ({ close }: Reversal, sent) => findFuturesOrder(sent, close),
  noticeTitle: ({ open }) => reversalNameOf(SymbolDataProvider.getSymbol(open.symbol)),
  noticeText: () => $st('reverse_half_price'),
  run: async (reversal, { reply: closed, followUp }) => {
    const outcome = await offerOpposite(reversal, closed, followUp);
    return outcome.status === 'accepted';
  },
});
