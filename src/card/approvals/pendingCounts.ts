import { payCardApi } from '@/card/requests';
import { emitStoredFirst } from '@/card/storedCards';
import type { Card, CardIssuer } from '@/card/terms';
import { toNumberOrZero } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';

const pollInterval = 20_000;

/** Names under which the phone stores the last counts, so that they are shown right after a restart. */
const storedLists = { VISA: 'verify_pending_count', MASTER: 'master_verify_pending_count' } as const;

const countsOf = (issuer: CardIssuer) => {
  const { key, queryFn } = payCardApi.getOOBBatchPendingCount(issuer);
  return { key, queryFn: () => emitStoredFirst(storedLists[issuer], queryFn()) };
};

/** Number of payments that need the user's approval, by card. Updated only while active, with one request per issuer. */
export const usePendingCounts = (isActive: boolean) => {
  const options = { enabled: isActive, refetchInterval: pollInterval };
  const visa = useQuery({ ...countsOf('VISA'), ...options });
  const master = useQuery({ ...countsOf('MASTER'), ...options });
  const counts = { VISA: visa.data, MASTER: master.data };
  return {
    /** 0 if unknown, as badges show only known numbers. */
    countOf: ({ card_id, issuer }: Pick<Card, 'card_id' | 'issuer'>): number =>
      toNumberOrZero(counts[issuer]?.find((entry) => entry.card_id === card_id)?.count),
    refetch: () => Promise.all([visa.refetch(), master.refetch()]),
  };
};
