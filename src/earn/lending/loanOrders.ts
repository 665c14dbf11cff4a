import { useEffect, useEffectEvent, useState } from 'react';
import { DeviceEventEmitter } from 'react-native';
import { map, merge, takeUntil, takeWhile, timer } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { usePageActive, usePageFocused } from '@/base/activity/usePageActive';
import { useInterval } from '@/component/hooks/timing';
import { usePagedList } from '@/component/list/usePagedList';
import { second } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { poll } from '@/network/request/requests';
import {
  SLendInvestStatus,
  type SLendOrder,
  SLendSettleStatus,
  StructuredLendApi,
} from './StructuredLendApi';

/** Event that is emitted after a new loan, so that the lists reload. */
export const STRUCTURED_LEND_CREATE_EMITTER_KEY = 'STRUCTURED_LEND_CREATE_EMITTER_KEY';

/** Poll interval: collateral can be liquidated at any time. */
export const loanPollInterval = 60 * second;

export const loanOrdersKey = ['structuredLoans'];

export const loanOrder = (order_id: string): ServerQuery<SLendOrder> => ({
  key: [...loanOrdersKey, 'order', order_id],
  queryFn: () => StructuredLendApi.getOrderStatusById(order_id),
});

/** Running or past loans, page by page. */
export const useSLendOrderList = (status: 'running' | 'history') => {
  const { getRunningSLendOrders, getHistorySLendOrders } = StructuredLendApi;
  const list = usePagedList({
    key: [...loanOrdersKey, status],
    // `undefined` is the default page size.
    queryFn: (pageToken = '') =>
      (status === 'running' ? getRunningSLendOrders : getHistorySLendOrders)(undefined, pageToken).pipe(
        map(({ orders, next }) => ({ rows: orders, next })),
      ),
    enabled: useIsLogin(),
  });
  const [isManualRefresh, setManualRefresh] = useState(false);
  const reload = () => {
    if (!list.listData || list.refreshing) return;
    setManualRefresh(false);
    void list.refresh();
  };
  // `immediate`: also reloads each time the page becomes active again.
  useInterval(reload, usePageActive() ? loanPollInterval : undefined, { immediate: true });
  const onCreated = useEffectEvent(reload);
  useEffect(() => {
    const subscription = DeviceEventEmitter.addListener(STRUCTURED_LEND_CREATE_EMITTER_KEY, () =>
      onCreated(),
    );
    return () => subscription.remove();
  }, []);
  return {
    ...list,
    // Automatic refreshes don't show the indicator, which would move the rows.
    refreshing: list.refreshing && (isManualRefresh || !list.listData),
    refresh: () => {
      setManualRefresh(true);
      return list.refresh();
    },
  };
};

const { SUBMITTED, CONFIRMED, FILLED } = SLendInvestStatus;
const { SETTLING, CLOSEOUT_SETTLING } = SLendSettleStatus;

const isSettling = ({ settle_state }: SLendOrder) =>
  settle_state === SETTLING || settle_state === CLOSEOUT_SETTLING;
/** Whether the order changes its state by itself within moments, so that polling starts. */
const isPending = (order: SLendOrder) =>
  order.investment_state === SUBMITTED || order.investment_state === CONFIRMED || isSettling(order);
/**
 * Whether to continue polling after a response. Polling ends when the loan was paid out to the user, or its settlement is complete.
 * Cancelled and rejected loans don't change any more, but are still polled until the time limit. That does no harm.
 */
const needsFurtherPolling = (order: SLendOrder) => order.investment_state !== FILLED || isSettling(order);

/** The orders with their current states. Pending ones are polled for up to three minutes. */
export const useQuerySLendOrderStatus = (orders: readonly SLendOrder[]): readonly SLendOrder[] => {
  const [latest, setLatest] = useState<ReadonlyMap<string, SLendOrder>>(new Map());
  const isFocused = usePageFocused();
  const pending = orders
    .filter(isPending)
    .map(({ order_id }) => order_id)
    .join(',');
  useEffect(() => {
    if (!isFocused || !pending) return undefined;
    const polls = pending.split(',').map((id) =>
      poll(5 * second, () => StructuredLendApi.getOrderStatusById(id)).pipe(
        // `true` also emits the final state.
        takeWhile(needsFurtherPolling, true),
        takeUntil(timer(180 * second)),
      ),
    );
    const polling = merge(...polls).subscribe((order) =>
      setLatest((previous) => new Map(previous).set(order.order_id, order)),
    );
    return () => polling.unsubscribe();
  }, [isFocused, pending]);
  return orders.map((order) => {
    // Once the list itself has the final state, it is newer than the last polled one.
    if (!isPending(order)) return order;
    return latest.get(order.order_id) ?? order;
  });
};
