import { useEffect, useEffectEvent } from 'react';
import { asyncScheduler, defer, merge, repeat, Subject, throttle, throttleTime } from 'rxjs';
import { missedUpdates$ } from '@/account/stream/accountStream';
import { accountWebSocket, DataType } from '@/account/stream/accountWebSocket';
import { nextPoll } from '@/account/stream/liveRecords';
import { second } from '@/network/clock/spans';
import { usePageVisibility } from '@/network/dependency/holder';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import type { SpotOrder } from './SpotOrder';

/** Minimum milliseconds between two requests, as bots can trade many times a second. */
const minInterval = 5 * second;
const withLast = { leading: true, trailing: true };

/**
 * Emits when open orders may have changed: after updates of orders and bots, and also once a minute, or every 5 seconds while the
 * account stream is disconnected.
 */
const changes$ = merge(
  accountWebSocket.getDataObservable(DataType.exchangeOrder),
  accountWebSocket.getDataObservable(DataType.botOrder),
  missedUpdates$,
  defer(nextPoll).pipe(repeat()),
).pipe(throttleTime(minInterval, asyncScheduler, withLast));

/** Open spot orders, requested again when the account stream reports a change. */
export const useOpenOrders = (query: ServerQuery<SpotOrder[]>, enabled = true) => {
  const isActive = usePageVisibility() && enabled;
  // When the page becomes visible again, this requests the orders.
  const list = useQuery({ ...query, enabled: isActive });
  const refetch = useEffectEvent(() => list.refetch());
  useEffect(() => {
    if (!isActive) return undefined;
    const responses$ = new Subject<unknown>();
    const requestOrders = () => refetch().then((response) => responses$.next(response));
    // `refetch` cancels a running request. On a slow connection, frequent changes would cancel each one. So changes during a
    // request wait for its response, and then cause a single new request.
    const subscription = changes$
      .pipe(throttle(() => responses$, withLast))
      .subscribe(() => void requestOrders());
    return () => subscription.unsubscribe();
  }, [isActive]);
  return list;
};
