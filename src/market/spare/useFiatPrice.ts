// Spare: pages use balances and tickers for the value of coins.

import { startTransition, useEffect, useState } from 'react';
import type { SymbolMap } from '@/market/catalogue/ExchangeSymbol';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { StableCoin } from '@/market/ticker/StableCoin';
import { subscribeToTickers } from '@/market/ticker/subscribeToTickers';
import { getSymbolKey } from '@/market/ticker/symbolKey';
import { getTickerSocket } from '@/market/ticker/tickerSocket';

/** Price of a coin in US dollars. `null` if no pair contains the coin, `undefined` while loading. */
type FiatPrice = number | null | undefined;

const isListed = (coin: string, symbolMap: SymbolMap) => {
  // Finds most coins without searching all pairs.
  if (['USDT', 'BTC', 'ETH'].some((quote) => symbolMap.get(`${coin}/${quote}`))) return true;
  for (const { base } of symbolMap.values()) if (base === coin) return true;
  return false;
};

interface PriceResult {
  coin?: string;
  price?: FiatPrice;
}

/** 1 for stablecoins, and `null` for coins without a pair. For all others `undefined`: their price comes from a ticker. */
const priceWithoutTicker = (coin: string, symbolMap: SymbolMap): FiatPrice => {
  if (StableCoin.includes(coin)) return 1;
  return isListed(coin, symbolMap) ? undefined : null;
};

const findFiatPrice = (
  coin: string,
  symbolMap: SymbolMap,
  update: (change: (last: PriceResult) => PriceResult) => void,
) => {
  const price = priceWithoutTicker(coin, symbolMap);
  // Keep the previous price until a new one arrives, to avoid flickering.
  update((last) => (price === undefined && last.coin === coin && last.price ? last : { coin, price }));
  if (price !== undefined) return undefined;
  const pair = { market: getDefaultExchange(), base: coin, quote: 'USDT' };
  const socket = getTickerSocket();
  return subscribeToTickers(
    {
      read: () => socket.tickersOf(pair).get(getSymbolKey(pair)),
      follow: (listener) => socket.follow([pair], listener),
      interval: 0,
      onlyOnce: true,
    },
    (ticker) => ticker && startTransition(() => update(() => ({ coin, price: ticker.fiat }))),
  );
};

/** Price of a coin in US dollars. Returns the previous price until a new one arrives, and ignores later changes. */
export const useFiatPrice = (coin?: string, symbolMap?: SymbolMap, enabled = true): FiatPrice => {
  const [result, setResult] = useState<PriceResult>({});
  useEffect(
    () => (enabled && coin && symbolMap ? findFiatPrice(coin, symbolMap, setResult) : undefined),
    [coin, symbolMap, enabled],
  );
  return coin && result.coin !== coin ? undefined : result.price;
};
