import { useEffect, useRef, useState } from 'react';
import { type Observable, Subscription } from 'rxjs';
import { type CoinEncyclopedia, getCoinEncyclopediaByBatch } from './coinInformation';

interface Result {
  loading: boolean;
  data: readonly CoinEncyclopedia[];
  error?: unknown;
}

const emptyResult: Result = { loading: false, data: [] };

/** Codes of coins without duplicates, sorted so that equal lists are recognized. */
const coinsOf = (bases: readonly string[]) =>
  [...new Set(bases.map((base) => base.split('.PERP')[0] ?? ''))].filter(Boolean).toSorted();

const load = (response: Observable<CoinEncyclopedia[]>, onChange: (result: Result) => void): Subscription => {
  onChange({ loading: true, data: [] });
  return response.subscribe({
    next: (data) => onChange({ loading: false, data }),
    error: (error: unknown) => onChange({ loading: false, data: [], error }),
  });
};

interface Options {
  baseList: readonly string[];
  /** While false, no request is sent, and the last result is returned even if the coins have changed. */
  isActive?: boolean;
}

/** Information about several coins. Sends a request only when the coins change, so an error stays until then. */
export const useBatchCoinEncyclopedia = ({ baseList, isActive = true }: Options): Result => {
  const [result, setResult] = useState(emptyResult);
  const requestedCoins = useRef('');
  const request = useRef<Subscription>(undefined);
  const coins = coinsOf(baseList).join();

  useEffect(() => {
    if (!isActive || coins === requestedCoins.current) return;
    requestedCoins.current = coins;
    request.current?.unsubscribe();
    if (coins) request.current = load(getCoinEncyclopediaByBatch({ base_list: coins.split(',') }), setResult);
  }, [coins, isActive]);
  useEffect(
    () => () => {
      request.current?.unsubscribe();
      // If the effects run again, the cancelled request must be repeated.
      requestedCoins.current = '';
    },
    [],
  );

  return coins ? result : emptyResult;
};
