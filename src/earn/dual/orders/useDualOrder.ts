/*
 * Loads one order and keeps it current. The cache key tells orders apart by client_dual_id alone,
 * but the request needs base too, so nothing is fetched until both are filled.
 */
import { DCMV2 } from '@/earn/dual/DCMV2';
import { dualOrderKey } from '@/earn/dual/dualQueries';
import { useQuery } from '@/network/query/useQuery';
import { pollIntervalOfOrder } from './orderPhase';
import type { DualOrder } from './orderTerms';

interface OrderId {
  base: string;
  client_dual_id: string;
}

/** A single investment, polled until its final phase. `initialOrder` is shown while it loads. */
export const useDualOrder = ({ base, client_dual_id }: OrderId, initialOrder?: DualOrder) =>
  useQuery({
    key: [...dualOrderKey, 'order', client_dual_id],
    queryFn: () => DCMV2.queryInvestInfo({ base, client_dual_id }),
    enabled: Boolean(base && client_dual_id),
    placeholder: initialOrder,
    // Without a last answer there is no phase to take an interval from.
    refetchInterval: (last) => last && pollIntervalOfOrder(last),
  });
