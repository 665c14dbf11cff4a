import { useQuery } from '@/network/query/useQuery';
import { getCardPrice } from './cardService';

/** Prices move: one that is shown is asked for again and again. */
const pace = 10_000;

/** What a coin costs in ordinary money. */
export const useCardPrice = (coin: string, fiat: string, enabled: boolean) =>
  useQuery({
    key: ['card', 'price', coin, fiat],
    ask: () => getCardPrice(coin, fiat),
    enabled,
    pollEvery: pace,
  });
