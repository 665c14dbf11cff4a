import { useEffect } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { botQuestions } from '@/bot/live/botOrders';
import { useQuery } from '@/network/query/useQuery';
import { useStateFromLocalStorage, ValueType } from '@/network/store/useStateFromLocalStorage';
import { showStopLimitsMoved } from './StopLimitsMoved';

/** Who may miss their stop-limit orders among the bots is told once where they are. */
export const useMovedStopLimits = (isAsked: boolean) => {
  const isVisible = usePageActive();
  const { value, isInitialized, setValue } = useStateFromLocalStorage<string>({
    key: 'KEY_STOP_LIMIT_PRO_MIGRATION_SHOWN',
    valueType: ValueType.string,
  });
  const isUntold = isAsked && isVisible && isInitialized && value === undefined;
  const { data } = useQuery({
    key: [...botQuestions, 'stopLimitsMoved'],
    ask: () => queryAllBotOrdersV5({ status: 'running', orderTypes: [ExchangeOrderType.SL_Pro] }),
    enabled: isUntold,
  });
  useEffect(() => {
    if (!isUntold || !data?.orders.length) return;
    setValue('true');
    showStopLimitsMoved(data.orders);
  }, [isUntold, data, setValue]);
};
