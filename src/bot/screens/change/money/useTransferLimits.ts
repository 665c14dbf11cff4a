import { EMPTY, map } from 'rxjs';
import type { TransferableFunds } from '@/bot/change/money/TransferableFunds';
import { previewKeyOf } from '@/bot/change/useChangePreview';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { useHasPrice } from '@/market/ticker/latestPrice';
import { containsUnknown } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';

/** Throws an error for an incomplete value, so that the user can retry. */
const requireKnown = (amount: string | undefined) => {
  if (amount === undefined || containsUnknown(amount)) throw new Error('It is not known how much can leave');
  return amount;
};

interface TransferOptions {
  /** The funds to move, e.g. "investment" or "margin": see `TransferableFunds`. */
  type: string;
  isAdding: boolean;
  /** The user's balance. Undefined while loading. */
  available: string | undefined;
}

/**
 * Minimum and maximum amount that the user can add to a running bot, or withdraw from it. `requestMax` loads the maximum of
 * withdrawals, and `requestMin` the minimum of additions. Some bots lack one or both.
 */
export const useTransferLimits = (
  order: ExchangeOrder,
  { requestMax, requestMin }: TransferableFunds,
  { type, isAdding, available }: TransferOptions,
) => {
  const maxWithdrawal = useQuery({
    key: [...previewKeyOf(order.id), 'free', type],
    queryFn: () => (requestMax?.() ?? EMPTY).pipe(map(requireKnown)),
    enabled: requestMax !== undefined,
  });
  // Minimum additions are calculated from the current price.
  const hasPrice = useHasPrice(order);
  const { data: minAddition } = useQuery({
    key: [...previewKeyOf(order.id), 'minAmount', type],
    queryFn: requestMin ?? (() => EMPTY),
    enabled: isAdding && requestMin !== undefined && hasPrice,
  });
  const max = isAdding ? available : maxWithdrawal.data;
  // Without a maximum from the server, the user can try to withdraw any amount.
  const canWithdrawAny = !isAdding && !requestMax;
  return {
    min: isAdding ? minAddition : undefined,
    max,
    isLoadingMaxWithdrawal: maxWithdrawal.isLoading,
    isKnown: max !== undefined || canWithdrawAny,
    error: isAdding ? undefined : (maxWithdrawal.error ?? undefined),
  };
};
