import { startTransition, useEffect, useState } from 'react';
import { take } from 'rxjs';
import type { SymbolMap } from '../catalogue/ExchangeSymbol';
import { getDefaultExchange } from '../quotation/exchanges';
import { getTickerSocket } from './tickerSocket';
import { StableCoin } from './trade/StableCoin';

/** US dollars for one coin; null when the coin is in no pair, nothing while the price is not known. */
type FiatPrice = number | null | undefined;

const isListed = (coin: string, symbolMap: SymbolMap) => {
  if (['USDT', 'BTC', 'ETH'].some((quote) => symbolMap.get(`${coin}/${quote}`))) return true;
  for (const { base } of symbolMap.values()) if (base === coin) return true;
  return false;
};

interface Found {
  coin?: string;
  price?: FiatPrice;
}

/** What can be told without a ticker. */
const ownPrice = (coin: string, symbolMap: SymbolMap): FiatPrice => {
  if (StableCoin.includes(coin)) return 1;
  return isListed(coin, symbolMap) ? undefined : null;
};

const findFiatPrice = (
  coin: string,
  symbolMap: SymbolMap,
  update: (change: (last: Found) => Found) => void,
) => {
  const price = ownPrice(coin, symbolMap);
  // A price from before stays until there is a newer one, so that no figure blinks.
  update((last) => (price === undefined && last.coin === coin && last.price ? last : { coin, price }));
  if (price !== undefined) return undefined;
  const request = getTickerSocket()
    .getTickerObservableByPair(getDefaultExchange(), coin, 'USDT')
    .pipe(take(1))
    .subscribe(({ fiat }) => startTransition(() => update(() => ({ coin, price: fiat }))));
  return () => request.unsubscribe();
};

/** What one coin is worth in US dollars. It is looked up once, not followed. */
export const useFiatPrice = (coin?: string, symbolMap?: SymbolMap, enabled = true): FiatPrice => {
  const [found, setFound] = useState<Found>({});
  useEffect(
    () => (enabled && coin && symbolMap ? findFiatPrice(coin, symbolMap, setFound) : undefined),
    [coin, symbolMap, enabled],
  );
  return coin && found.coin !== coin ? undefined : found.price;
};
