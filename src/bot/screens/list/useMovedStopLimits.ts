import { useEffect } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { queryAllRuningBotOrders } from '@/bot/list/listRequests';
import { botQuestions } from '@/bot/live/botOrders';
import { useQuery } from '@/network/query/useQuery';
import { useStateFromLocalStorage, ValueType } from '@/network/store/useStateFromLocalStorage';
import { showStopLimitsMoved } from './showStopLimitsMoved';

/** Who may miss their stop-limit orders among the bots is told once where they are. */
export const useMovedStopLimits = (isAsked: boolean) => {
  const isVisible = usePageActive();
  const { value, isInitialized, setValue } = useStateFromLocalStorage<string>({
    key: 'KEY_STOP_LIMIT_PRO_MIGRATION_SHOWN',
    valueType: ValueType.string,
  });
  const isUntold = isAsked && isVisible && isInitialized && value === undefined;
  const { data: orders } = useQuery({
    key: [...botQuestions, 'stopLimitsMoved'],
    ask: () => queryAllRuningBotOrders({ orderTypes: [ExchangeOrderType.SL_Pro] }),
    enabled: isUntold,
  });
  useEffect(() => {
    if (!isUntold || !orders?.length) return;
    setValue('true');
    showStopLimitsMoved(orders);
  }, [isUntold, orders, setValue]);
};
