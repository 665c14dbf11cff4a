import { useEffect, useState } from 'react';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { type CoinEncyclopedia, getCoinEncyclopedia } from './coinInformation';

interface Result {
  /** Always false, and unused at present. While loading, there is neither `data` nor `error`. */
  loading: boolean;
  data?: CoinEncyclopedia;
  error?: unknown;
}

const emptyResult: Result = { loading: false };

/** Information about a coin. `base` can also be that of a perpetual. */
export const useCoinEncyclopedia = ({ base, isActive }: { base?: string; isActive: boolean }): Result => {
  const coin = base?.split('.PERP')[0] ?? '';
  const [last, setLast] = useState({ coin, result: emptyResult });

  useEffect(() => {
    if (!isActive || !coin) return undefined;
    const request = requestWithRetry(() => getCoinEncyclopedia({ base: coin }), {
      name: 'coin_encyclopedia',
      maxRetryCount: 3,
    }).subscribe({
      next: (data) => setLast({ coin, result: { loading: false, data } }),
      error: (error: unknown) => setLast({ coin, result: { loading: false, error } }),
    });
    return () => request.unsubscribe();
  }, [coin, isActive]);

  // Don't return data of the previous coin.
  return last.coin === coin ? last.result : emptyResult;
};
