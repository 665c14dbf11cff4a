import { map } from 'rxjs';
import { usePageActive } from '@/base/activity/usePageActive';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { whileTyped } from '@/network/query/whileTyped';
import { getCardOrderFee, ownPlatform } from './cardService';

const shareOf = (fee: string | undefined, amount: string) =>
  fee === undefined ? undefined : new SafeDecimal(fee).div(amount).toFixed();

interface Options {
  /** The amount is still being typed: the last share stands until the next one is known. */
  isTyped?: boolean;
}

/** What paying by card costs, and which share of the payment that is. It is asked for while the page is seen. */
export const useCardFee = (
  amount: string | undefined,
  quote: string,
  cardId: string | undefined,
  { isTyped }: Options = {},
) => {
  const isActive = usePageActive();
  const ask = () =>
    getCardOrderFee(amount ?? '', quote, ownPlatform, cardId ?? '').pipe(
      map((fee) => ({ fee, share: shareOf(fee, amount ?? '') })),
    );
  return useQuery({
    key: ['card', 'fee', amount, quote, cardId],
    ask: isTyped ? whileTyped(ask) : ask,
    enabled: isActive && Number(amount) > 0 && quote !== '' && cardId !== undefined,
    keepLast: isTyped,
  });
};
