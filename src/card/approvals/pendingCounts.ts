import { payCardApi } from '@/card/requests';
import type { Card } from '@/card/terms';
import { numberOf } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';

const every = 20_000;

/** How many payments wait for the user's word, by card. Only who is looked at asks, once for all cards. */
export const usePendingCounts = (isActive: boolean) => {
  const asked = { enabled: isActive, pollEvery: every };
  const visa = useQuery({ ...payCardApi.getOOBBatchPendingCount('VISA'), ...asked });
  const master = useQuery({ ...payCardApi.getOOBBatchPendingCount('MASTER'), ...asked });
  const of = { VISA: visa.data, MASTER: master.data };
  return {
    /** 0 also where it isn't known: a badge only tells what there is. */
    countOf: ({ card_id, issuer }: Pick<Card, 'card_id' | 'issuer'>): number =>
      numberOf(of[issuer]?.find((counted) => counted.card_id === card_id)?.count),
    refetch: () => Promise.all([visa.refetch(), master.refetch()]),
  };
};
