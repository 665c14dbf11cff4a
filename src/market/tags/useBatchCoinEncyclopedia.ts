import { useEffect, useRef, useState } from 'react';
import { type Observable, Subscription } from 'rxjs';
import { type CoinEncyclopedia, getCoinEncyclopediaByBatch } from './coinInformation';

interface Answer {
  loading: boolean;
  data: readonly CoinEncyclopedia[];
  error?: unknown;
}

const nothing: Answer = { loading: false, data: [] };

/** The coins of pairs, each once and in one order, so that equal questions look equal. */
const coinsOf = (bases: readonly string[]) =>
  [...new Set(bases.map((base) => base.split('.PERP')[0] ?? ''))].filter(Boolean).toSorted();

const follow = (reply: Observable<CoinEncyclopedia[]>, tell: (answer: Answer) => void): Subscription => {
  tell({ loading: true, data: [] });
  return reply.subscribe({
    next: (data) => tell({ loading: false, data }),
    error: (error: unknown) => tell({ loading: false, data: [], error }),
  });
};

interface Question {
  baseList: readonly string[];
  isActive?: boolean;
}

/** What the exchange tells of several coins. The same coins are asked for only once. */
export const useBatchCoinEncyclopedia = ({ baseList, isActive = true }: Question): Answer => {
  const [answer, setAnswer] = useState(nothing);
  const asked = useRef('');
  const request = useRef<Subscription>(undefined);
  const coins = coinsOf(baseList).join();

  useEffect(() => {
    if (!isActive || coins === asked.current) return;
    asked.current = coins;
    request.current?.unsubscribe();
    if (coins)
      request.current = follow(getCoinEncyclopediaByBatch({ base_list: coins.split(',') }), setAnswer);
  }, [coins, isActive]);
  useEffect(
    () => () => {
      request.current?.unsubscribe();
      asked.current = '';
    },
    [],
  );

  return coins ? answer : nothing;
};
