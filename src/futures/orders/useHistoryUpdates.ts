import { useEffect } from 'react';
import { asyncScheduler, filter, merge, throttleTime } from 'rxjs';
import { accountWebSocket, DataType } from '@/account/stream/accountWebSocket';
import { queries } from '@/network/query/queries';
import { isOpenState } from './triggerOrder';

/** Reloads the displayed history when an order has ended, which can also have closed a position. */
export const useHistoryUpdates = (isActive: boolean) =>
  useEffect(() => {
    if (!isActive) return;
    const { getDataObservable } = accountWebSocket;
    const subscription = merge(
      getDataObservable(DataType.exchangeOrder),
      getDataObservable(DataType.velkor_trigger),
    )
      .pipe(
        filter(({ status }) => !isOpenState(status)),
        // Orders often end together, such as all exits of a position.
        throttleTime(500, asyncScheduler, { leading: false, trailing: true }),
      )
      .subscribe(() => {
        for (const list of ['Order', 'Trigger', 'Position']) void queries.refresh([`futures${list}History`]);
      });
    return () => subscription.unsubscribe();
  }, [isActive]);
