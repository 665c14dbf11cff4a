/*
 * Describes a cached query that loads the price lines of several pairs at once and turns the
 * prices of coin-margined pairs into displayed ones.
 */
import { map } from 'rxjs';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { getHostConfig } from '@/network/host/HostConfigManager';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';

type Pair = Pick<ExchangeSymbol, 'base' | 'quote' | 'options'>;

/**
 * First part of each key, so that `refreshDayLines` needs no list of pairs.
 */
const linesKey = ['dayLines'];

const homeHotKlinesPost = (data: { list: Pick<Pair, 'base' | 'quote'>[] }) =>
  Network.post({ url: `${getHostConfig().kolPApi}/kline/home_hot_klines`, data });

/** Query for the displayed prices of the last 24 hours by traded symbol, with one request for all pairs. */
export const dayLines = (pairs: readonly Pair[]): ServerQuery<ReadonlyMap<string, readonly number[]>> => {
  // Without `options`, which go into neither the request nor the key.
  const list = pairs.map(({ base, quote }) => ({ base, quote }));
  // Coin-margined pairs are displayed the other way round: BTC/USDT for "USDT.PERP/BTC".
  const invertedSymbols = new Set(
    pairs.filter(SymbolUtils.isFuturesCMSymbol).map(({ base, quote }) => `${base}/${quote}`),
  );
  return {
    key: [...linesKey, list],
    staleTime: 5 * minute,
    queryFn: () =>
      homeHotKlinesPost({ list }).pipe(
        map((response) => {
          return new Map(
            toRecordList(toRecordOrEmpty(response).list).flatMap(({ base, quote, prices }) => {
              // Must be spelled as in the request, or the lookup in `invertedSymbols` misses.
              const symbol = `${String(base)}/${String(quote)}`;
              // For example, 0.00002 BTC for "USDT.PERP/BTC" becomes about 50000. The map key
              // stays the traded symbol.
              const toDisplayedPrice = (price: unknown) =>
                invertedSymbols.has(symbol) ? 1 / Number(price) : Number(price);
              // `flatMap` removes the outer array and leaves a map entry. A pair without a price
              // array gets no entry, rather than an empty line.
              return Array.isArray(prices) ? [[symbol, prices.map(toDisplayedPrice)]] : [];
            }),
          );
        }),
      ),
  };
};

export const refreshDayLines = () => queries.refresh(linesKey);
