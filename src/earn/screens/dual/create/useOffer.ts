import { useState } from 'react';
import { from, switchMap, timer } from 'rxjs';
import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import { strategyProducts } from '@/earn/dual/products/fixPrice';
import { offeredProducts } from '@/earn/dual/products/offeredProducts';
import { isWhole } from '@/earn/dual/strategies/checks';
import type { Inputs } from '@/earn/dual/strategies/fields';
import type { DualProductRecord } from '@/earn/dual/terms';
import { useQuery } from '@/network/query/useQuery';
import { reportsOf } from './reports';

/** Longer than most rest between two keys. */
const pause = 400;

/** A value as it was when its key changed: what is worked out of a price doesn't move under a finger. */
export const useAsOf = <Value>(key: string, value: Value | undefined): Value | undefined => {
  const [kept, keep] = useState({ key, value });
  if (kept.key === key && (kept.value !== undefined || value === undefined)) return kept.value;
  keep({ key, value });
  return value;
};

type Pair = Pick<DualProductRecord, 'base' | 'quote' | 'currency' | 'dual_type'>;

/** With what a bot can begin, and which of it is chosen. Whoever changes an input sees nothing of the old ones any more. */
export const useOffer = (
  kind: DCAutoSubOrderType,
  pair: Pair,
  inputs: Inputs,
  latestPrice: string | undefined,
) => {
  const side = pair.dual_type;
  const question = strategyProducts(kind, pair, inputs);
  const key = JSON.stringify(question.key);
  const price = useAsOf(key, latestPrice);
  const [picked, setPicked] = useState<{ key: string; id: string }>();
  const search = () => {
    const { price: wanted, distance, lowestRate } = inputs;
    reportsOf(kind, pair).lookup?.(pair.base, wanted ?? distance, lowestRate);
    return from(question.ask());
  };
  const { data, error, refetch } = useQuery({
    ...question,
    // Who types on gives the question up before it is sent.
    ask: () => timer(pause).pipe(switchMap(search)),
    enabled: isWhole(kind, side, inputs),
  });
  // What was offered before a failure may be sold out by now: nobody begins with it.
  const offer = data && !error ? offeredProducts({ kind, side, inputs, price }, data) : undefined;
  const chosenId = picked?.key === key ? picked.id : offer?.proposed;
  return {
    offer,
    error,
    refetch,
    price,
    chosen: offer && [...offer.shown, ...offer.others].find(({ product_id }) => product_id === chosenId),
    choose: (id: string) => setPicked({ key, id }),
  };
};
