import { DCMV2 } from '@/earn/dual/DCMV2';
import { dualOrderKey } from '@/earn/dual/questions';
import type { DualOrder } from '@/earn/dual/terms';
import { useQuery } from '@/network/query/useQuery';
import { paceOfOrder } from './orderPhase';

interface Named {
  base: string;
  client_dual_id: string;
}

/** One investment that was made by hand, read anew while it can change. What is known of it fills the first moment. */
export const useDualOrder = ({ base, client_dual_id }: Named, known?: DualOrder) =>
  useQuery({
    key: [...dualOrderKey, 'order', client_dual_id],
    ask: () => DCMV2.queryInvestInfo({ base, client_dual_id }),
    enabled: Boolean(base && client_dual_id),
    placeholder: known,
    pollEvery: (last) => last && paceOfOrder(last),
  });
