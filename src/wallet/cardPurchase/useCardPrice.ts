import { useQuery } from '@/network/query/useQuery';
import { getCardPrice } from './cardService';

/** Milliseconds between updates of a visible price. */
const updateInterval = 10_000;

/** Price of a coin for card payments. */
export const useCardPrice = (coin: string, fiat: string, enabled: boolean) =>
  useQuery({
    key: ['card', 'price', coin, fiat],
    queryFn: () => getCardPrice(coin, fiat),
    enabled,
    refetchInterval: updateInterval,
  });
