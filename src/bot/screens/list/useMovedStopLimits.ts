import { useEffect } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { queryAllRuningBotOrders } from '@/bot/list/listRequests';
import { botQueryKey } from '@/bot/live/botOrders';
import { useQuery } from '@/network/query/useQuery';
import { useStateFromLocalStorage, ValueType } from '@/network/store/useStateFromLocalStorage';
import { showStopLimitsMoved } from './showStopLimitsMoved';

/** Shows users with pending stop-limit orders, once, that these have moved from the list of bots to the spot page. */
export const useMovedStopLimits = (isEnabled: boolean) => {
  const isVisible = usePageActive();
  const { value, isInitialized, setValue } = useStateFromLocalStorage<string>({
    key: 'KEY_STOP_LIMIT_PRO_MIGRATION_SHOWN',
    valueType: ValueType.string,
  });
  // Any stored value means that the notice was shown.
  const shouldShow = isEnabled && isVisible && isInitialized && value === undefined;
  // The servers still keep these orders as bots.
  const { data: orders } = useQuery({
    key: [...botQueryKey, 'stopLimitsMoved'],
    queryFn: () => queryAllRuningBotOrders({ orderTypes: [ExchangeOrderType.SL_Pro] }),
    enabled: shouldShow,
  });
  useEffect(() => {
    if (!shouldShow || !orders?.length) return;
    setValue('true');
    showStopLimitsMoved(orders);
  }, [shouldShow, orders, setValue]);
};
