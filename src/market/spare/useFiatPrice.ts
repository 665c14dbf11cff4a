import { startTransition, useEffect, useState } from 'react';
import type { SymbolMap } from '@/market/catalogue/ExchangeSymbol';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { showLive } from '@/market/ticker/showLive';
import { StableCoin } from '@/market/ticker/StableCoin';
import { getSymbolKey } from '@/market/ticker/symbolKey';
import { getTickerSocket } from '@/market/ticker/tickerSocket';

// Spare: pages take the worth of coins from the balances and the tickers.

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
  const pair = { market: getDefaultExchange(), base: coin, quote: 'USDT' };
  const socket = getTickerSocket();
  return showLive(
    {
      read: () => socket.tickersOf(pair).get(getSymbolKey(pair)),
      follow: (listener) => socket.follow([pair], listener),
      interval: 0,
      onlyOnce: true,
    },
    (ticker) => ticker && startTransition(() => update(() => ({ coin, price: ticker.fiat }))),
  );
};

/** What one coin is worth in US dollars: the first price that arrives, and what was known before it meanwhile. */
export const useFiatPrice = (coin?: string, symbolMap?: SymbolMap, enabled = true): FiatPrice => {
  const [found, setFound] = useState<Found>({});
  useEffect(
    () => (enabled && coin && symbolMap ? findFiatPrice(coin, symbolMap, setFound) : undefined),
    [coin, symbolMap, enabled],
  );
  return coin && found.coin !== coin ? undefined : found.price;
};
