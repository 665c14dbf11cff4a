import { map } from 'rxjs';
import { usePageActive } from '@/base/activity/usePageActive';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { debounceQuery } from '@/network/query/debounceQuery';
import { useQuery } from '@/network/query/useQuery';
import { getCardFeeTerms, ownPlatform } from './cardService';

const feeRateOf = (fee: string | undefined, amount: string) =>
  fee === undefined ? undefined : new SafeDecimal(fee).div(amount).toFixed();

interface Options {
  /** The user is still typing the amount: requests are debounced, and the last fee stays until the next response. */
  isTyped?: boolean;
}

/** Card fee of a payment of `amount`, both in `fiat`. `feeRate` is the fee as a fraction of the payment. */
export const useCardFee = (
  amount: string | undefined,
  fiat: string,
  cardId: string | undefined,
  { isTyped }: Options = {},
) => {
  const isActive = usePageActive();
  const loadFee = () =>
    getCardFeeTerms(amount ?? '', fiat, ownPlatform, cardId ?? '').pipe(
      // The server's own rate is exact. One that is calculated from the fee can be too low, as the fee is rounded: if the user
      // types a quantity of coins, the payment for it would then be too low, too, and buy fewer coins.
      map(({ fee, feeRate }) => ({ fee, feeRate: feeRate ?? feeRateOf(fee, amount ?? '') })),
    );
  return useQuery({
    key: ['card', 'fee', amount, fiat, cardId],
    queryFn: isTyped ? debounceQuery(loadFee) : loadFee,
    enabled: isActive && Number(amount) > 0 && fiat !== '' && cardId !== undefined,
    keepPreviousData: isTyped,
  });
};
