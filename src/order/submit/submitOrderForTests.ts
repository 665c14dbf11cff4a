import { firstValueFrom, map, type Observable, of, throwError, timer } from 'rxjs';
import { afterEach, beforeEach, onTestFinished, vi } from 'vitest';
import { noPrecondition } from '@/change/precondition';
import { createFollowUp, type FollowUpHandler } from '@/change/recovery/followUps';
import { forgetPendingChanges } from '@/change/recovery/lostResponsesForTests';
import { type FollowUpHandlers, trackRequests } from '@/change/recovery/trackRequests';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { type Submission, submitOrder } from './submitOrder';

export interface Order {
  price: string;
}
type Options = Partial<Submission<Order, string>>;

export const lockKey = 'spot/order/BTC/USDT';
/** The server accepts each order. `_once` is the id of the request. */
export const send = vi.fn((order: Order, _once: string, _txnID?: string): Observable<string> =>
  of(`new order at ${order.price}`),
);

export const submit = (options: Options = {}) =>
  submitOrder<Order, string>({
    lockKey,
    pair: undefined,
    kind: 'spot.create',
    choice: { price: '60000' },
    precondition: noPrecondition('a test'),
    send,
    find: () => of(undefined),
    onOutcome: () => {},
    ...options,
  });

/** Forgets the orders of the last test before each test of a file. */
export const resetOrdersForEachTest = () => {
  beforeEach(() => {
    setDependenciesForTests('http://localhost');
    forgetPendingChanges();
    send.mockClear();
  });
  afterEach(() => vi.useRealTimers());
};

/** Error of a request whose response was lost: the server may have accepted the order. */
export const lostResponse = { code: -1, isUnknown: true };
export const loseNextResponse = () => send.mockReturnValueOnce(throwError(() => lostResponse));

/** After a lost response, waits until `submit` has found the order, or has stopped searching. Needs fake timers. */
export const afterSearch = async (pendingOutcome: Promise<ChangeOutcome<string>>) => {
  // The last search starts 8.5 seconds after the lost response.
  await vi.advanceTimersByTimeAsync(9000);
  return pendingOutcome;
};

interface TrackedOrders extends Pick<Submission<Order, string>, 'find'> {
  /** Called with the reply when the follow-up of an order runs. */
  onFollowUp: (reply: string) => void;
  /** Milliseconds until the code of the follow-up is loaded. */
  loadingTime?: number;
}

/**
 * Returns a function that submits orders with a follow-up: a step after the accepted order, such as setting its stop-loss. If the
 * response is lost, and `submit` hasn't found the order, the app goes on searching until the test ends. It then runs the follow-up,
 * and shows a notice.
 */
export const trackOrders = ({ find, onFollowUp, loadingTime = 0 }: TrackedOrders) => {
  const handler: FollowUpHandler<Order, string> = {
    kind: 'futures.exits',
    // Runs even while the user confirms another order.
    isUrgent: true,
    find,
    // Runs without asking the user.
    remaining: async () => 'automatic',
    run: async (_, { reply }) => {
      onFollowUp(reply);
      return true;
    },
    noticeTitle: () => 'order',
    noticeText: (_, { reply }) => reply,
  };
  const load = () => firstValueFrom(timer(loadingTime).pipe(map(() => handler)));
  const handlers = { 'futures.exits': load } as unknown as FollowUpHandlers;
  const tracking = trackRequests(handlers).subscribe();
  onTestFinished(() => tracking.unsubscribe());
  return (options: Options = {}) =>
    submit({ find, followUp: (order) => createFollowUp(handler, order), ...options });
};
