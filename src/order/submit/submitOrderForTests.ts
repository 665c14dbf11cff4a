import { EMPTY, firstValueFrom, map, type Observable, of, throwError, timer } from 'rxjs';
import { afterEach, beforeEach, onTestFinished, vi } from 'vitest';
import { noPrecondition } from '@/change/precondition';
import { createFollowUp, type FollowUpHandler } from '@/change/recovery/followUps';
import { forgetPendingChanges } from '@/change/recovery/lostResponsesForTests';
import { type FollowUpHandlers, trackRequests } from '@/change/recovery/trackRequests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { type Submission, submitOrder } from './submitOrder';

export interface Order {
  price: string;
}

export const lockKey = 'spot/order/BTC/USDT';
/** The server accepts each order and returns its price. `_once` is the id of the request. */
export const send = vi.fn((order: Order, _once: string, _txnID?: string): Observable<string> =>
  of(order.price),
);
/** `onFollowUp` is called when the follow-up of an order runs: a step after the accepted order, such as setting its stop-loss. */
interface Options extends Partial<Submission<Order, string>> {
  onFollowUp?: (reply: string) => void;
}

/** The follow-up of the last order. */
let handler: FollowUpHandler<undefined, string>;

export const submit = ({ onFollowUp, ...more }: Options = {}) =>
  submitOrder<Order, string>({
    followUp:
      onFollowUp &&
      ((choice) => {
        handler = {
          kind: 'futures.exits',
          isUrgent: true,
          find: (_, sent) => more.find?.(choice, sent) ?? EMPTY,
          nameOf: () => 'order',
          stateOf: (_, reply) => reply,
          remaining: async () => 'safe',
          run: async (_, { reply }) => {
            onFollowUp(reply);
            return true;
          },
        };
        return createFollowUp(handler, undefined);
      }),
    lockKey,
    pair: undefined,
    kind: 'spot.create',
    choice: { price: '60000' },
    precondition: noPrecondition('a test'),
    send,
    find: () => of(undefined),
    onOutcome: () => {},
    ...more,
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

/** Searches for lost orders until the test ends. `loadingTime`: milliseconds until the handler is loaded. */
export const followOrders = (loadingTime = 0) => {
  const load = () => firstValueFrom(timer(loadingTime).pipe(map(() => handler)));
  const handlers = { 'futures.exits': load } as unknown as FollowUpHandlers;
  const following = trackRequests(handlers).subscribe();
  onTestFinished(() => following.unsubscribe());
};
