import { payCardApi } from '@/card/requests';
import type { Card } from '@/card/terms';
import { toNumberOrZero } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';

const pollInterval = 20_000;

/** Number of payments that need the user's approval, by card. Updated only while active, with one request per issuer. */
export const usePendingCounts = (isActive: boolean) => {
  const options = { enabled: isActive, refetchInterval: pollInterval };
  const visa = useQuery({ ...payCardApi.getOOBBatchPendingCount('VISA'), ...options });
  const master = useQuery({ ...payCardApi.getOOBBatchPendingCount('MASTER'), ...options });
  const counts = { VISA: visa.data, MASTER: master.data };
  return {
    /** 0 if unknown, as badges show only known numbers. */
    countOf: ({ card_id, issuer }: Pick<Card, 'card_id' | 'issuer'>): number =>
      toNumberOrZero(counts[issuer]?.find((entry) => entry.card_id === card_id)?.count),
    refetch: () => Promise.all([visa.refetch(), master.refetch()]),
  };
};
