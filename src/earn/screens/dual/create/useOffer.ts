import { useState } from 'react';
import { from, switchMap, timer } from 'rxjs';
import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import { strategyProducts } from '@/earn/dual/products/fixPrice';
import { offeredProducts } from '@/earn/dual/products/offeredProducts';
import { areInputsValid } from '@/earn/dual/strategies/checks';
import type { Inputs } from '@/earn/dual/strategies/fields';
import type { DualProductRecord } from '@/earn/dual/terms';
import { useQuery } from '@/network/query/useQuery';
import { reportsOf } from './reports';

/** Milliseconds to wait after a key press before the search. */
const searchDelay = 400;

/**
 * Keeps the value that it had when `key` changed, so that moving prices don't change the calculated products. If it was still
 * undefined then, the first known value is kept.
 */
export const useValueAtChange = <Value>(key: string, value: Value | undefined): Value | undefined => {
  const [snapshot, setSnapshot] = useState({ key, value });
  const isKeyUnchanged = snapshot.key === key;
  const isFirstKnownValue = snapshot.value === undefined && value !== undefined;
  if (isKeyUnchanged && !isFirstKnownValue) return snapshot.value;
  setSnapshot({ key, value });
  return value;
};

type Pair = Pick<DualProductRecord, 'base' | 'quote' | 'currency' | 'dual_type'>;

/**
 * For the form that starts a dual investment bot, which invests in one product after another. Searches for products that fit the
 * user's inputs, such as a target price, proposes one for the first investment, and returns the one that the user has selected.
 * `kind` is the strategy of the bot. Changing an input removes the old products at once.
 */
export const useOffer = (
  kind: DCAutoSubOrderType,
  pair: Pair,
  inputs: Inputs,
  latestPrice: string | undefined,
) => {
  const side = pair.dual_type;
  const query = strategyProducts(kind, pair, inputs);
  const key = JSON.stringify(query.key);
  // Otherwise, the proposed product could change whenever the price moves.
  const offerPrice = useValueAtChange(key, latestPrice);
  const [selection, setSelection] = useState<{ key: string; id: string }>();
  const search = () => {
    const { price: targetPrice, distance, lowestRate } = inputs;
    // Analytics. Some kinds of bots have no events.
    reportsOf(kind, pair).lookup?.(pair.base, targetPrice ?? distance, lowestRate);
    return from(query.queryFn());
  };
  const { data, error, refetch } = useQuery({
    ...query,
    // Typing on cancels the request before it is sent.
    queryFn: () => timer(searchDelay).pipe(switchMap(search)),
    enabled: areInputsValid(kind, side, inputs),
  });
  // After an error the cached products may be sold out, so none is offered.
  const offer =
    data && !error ? offeredProducts({ kind, side, inputs, marketPrice: offerPrice }, data) : undefined;
  const chosenId = selection?.key === key ? selection.id : offer?.proposedId;
  return {
    offer,
    error,
    refetch,
    /** Market price from which the offer was calculated. `latestPrice` can be newer. */
    offerPrice,
    selectedProduct:
      offer &&
      [...offer.displayedProducts, ...offer.otherProducts].find(({ product_id }) => product_id === chosenId),
    selectProduct: (id: string) => setSelection({ key, id }),
  };
};
