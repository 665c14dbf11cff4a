import { useEffect, useEffectEvent, useRef } from 'react';
import { useQuery } from '@/network/query/useQuery';
import { BCBotApi } from './autoRequests';
import { IsBilling } from './autoState';
import { DCAutoPrepareState, DCAutoStrategyState, type DualAutoBotOrder } from './autoTerms';
import { DualSettlementStatus } from '../terms';

// What views follow of a bot.

const second = 1000;
/** How often a bot is read anew while it changes, and while it only earns. */
const [changing, steady] = [5 * second, 60 * second];

const isChanging = (order: DualAutoBotOrder): boolean => {
  const { strategy_state, prepare_state, current_invest } = order;
  return (
    strategy_state === DCAutoStrategyState.init ||
    strategy_state === DCAutoStrategyState.investIn ||
    IsBilling(order) ||
    current_invest?.settlement_state === DualSettlementStatus.PAID ||
    (prepare_state !== undefined && prepare_state !== DCAutoPrepareState.none)
  );
};

/** Reads a bot anew from time to time while its view is shown. A new record doesn't put that off. */
export const useTriggerUpdateOrder = (
  order: DualAutoBotOrder,
  active: boolean,
  update: (order: DualAutoBotOrder) => void,
) => {
  const last = useRef(0);
  const period = isChanging(order) ? changing : steady;
  const isFollowed = active && order.strategy_state !== DCAutoStrategyState.closed;
  const look = useEffectEvent(() => {
    if (Date.now() - last.current <= period - second) return;
    last.current = Date.now();
    update(order);
  });
  useEffect(() => {
    last.current ||= Date.now();
    if (!isFollowed) return undefined;
    const timer = setInterval(() => look(), second);
    return () => clearInterval(timer);
  }, [isFollowed]);
};

/** The order behind a bot that buys and sells in cycles. */
export const useOriginOrderFromBot = (id: string | undefined) => {
  const { data: order, isLoading: loading } = useQuery({
    key: ['earnDual', 'originOrder', id],
    ask: () => BCBotApi.originOrderFromBot(id ?? ''),
    enabled: Boolean(id),
  });
  return { loading, order };
};
/** All of them, with their sums. */
export const useOriginOrdersFromBot = (id: string | undefined) => {
  const { data, isLoading: loading } = useQuery({
    key: ['earnDual', 'originOrders', id],
    ask: () => BCBotApi.originOrdersFromBot(id ?? ''),
    enabled: Boolean(id),
  });
  return { loading, orders: data?.list, totalStatic: data?.total_static };
};
