import { useQuery } from '@/network/query/useQuery';
import { getCardPrice } from './cardService';

/** Milliseconds between updates of a visible price. */
const updateInterval = 10_000;

/** Query for the price of one coin in the currency `fiat`, if it is paid for by card. */
export const useCardPrice = (coin: string, fiat: string, enabled: boolean) =>
  useQuery({
    key: ['card', 'price', coin, fiat],
    queryFn: () => getCardPrice(coin, fiat),
    enabled,
    refetchInterval: updateInterval,
  });
