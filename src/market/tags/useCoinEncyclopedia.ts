import { useEffect, useState } from 'react';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { type CoinEncyclopedia, getCoinEncyclopedia } from './coinInformation';

interface Answer {
  loading: boolean;
  data?: CoinEncyclopedia;
  error?: unknown;
}

const nothingYet: Answer = { loading: false };

/** What the exchange tells of a coin, or of the coin of a perpetual. */
export const useCoinEncyclopedia = ({ base, isActive }: { base?: string; isActive: boolean }): Answer => {
  const coin = base?.split('.PERP')[0] ?? '';
  const [last, setLast] = useState({ coin, answer: nothingYet });

  useEffect(() => {
    if (!isActive || !coin) return undefined;
    const request = requestWithRetry(() => getCoinEncyclopedia({ base: coin }), {
      name: 'coin_encyclopedia',
      maxRetryCount: 3,
    }).subscribe({
      next: (data) => setLast({ coin, answer: { loading: false, data } }),
      error: (error: unknown) => setLast({ coin, answer: { loading: false, error } }),
    });
    return () => request.unsubscribe();
  }, [coin, isActive]);

  // One coin's story is never told of another.
  return last.coin === coin ? last.answer : nothingYet;
};
