/*
 * Reads one payment through a query that stays disabled without an id, so the `''` passed to
 * `getPayment` merely completes the call.
 */
import type { CardPayment } from '@/card/paymentTerms';
import { payCardApi } from '@/card/requests';
import type { CardIssuer } from '@/card/terms';
import { useQuery } from '@/network/query/useQuery';

/** Loads a payment. Returns `record` until then. */
export const useCardPayment = (issuer: CardIssuer, id: string | undefined, record?: CardPayment) => {
  const { data, isFetching, error, refetch } = useQuery({
    ...payCardApi.getPayment(issuer, id ?? ''),
    enabled: Boolean(id),
  });
  // `isLoading` follows `isFetching`, so `payment` can already hold `record` while it's true.
  return { payment: data ?? record, isLoading: isFetching, error, refetch };
};
