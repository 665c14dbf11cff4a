// Spare: the servers support these requests for favourites ("collects"), but no page sends them at present.

import { map } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';

/** A favourite pair. */
export interface Collect {
  base: string;
  quote: string;
}

const isCollect = (value: unknown): value is Collect =>
  isRecord(value) && typeof value.base === 'string' && typeof value.quote === 'string';

/** Reads a list of pairs. Returns an empty list for invalid data. */
export const readCollects = (list: unknown): Collect[] => (Array.isArray(list) ? list.filter(isCollect) : []);

const endpoint = (path: string) => ({
  url: `${getTradeDependencyInstance().getRunTimeHost().collectSymbolHost}${path}`,
  authType: AuthType.Access,
});

// The server stores some coins in lower case.
const readFavourites = (response: unknown) =>
  readCollects(isRecord(response) ? response.list : undefined).map((collect) => ({
    ...collect,
    base: collect.base.toUpperCase(),
    quote: collect.quote.toUpperCase(),
  }));

/** Favourites of the meme coin market. */
export const memeCollectList = () => Network.get(endpoint('/meme/collect/list/')).pipe(map(readFavourites));

/** Favourites of all markets. */
export const allCollectList = () =>
  Network.get({ ...endpoint('/collect/list/'), data: { need_meme: 1 } }).pipe(map(readFavourites));

const send = (path: string) => (pairs: Collect | readonly Collect[]) =>
  Network.post({ ...endpoint(path), data: { list: [pairs].flat() } });

// The server has one list for all markets, so these requests accept any pair.
export const addMemeCollect = send('/collect/add/');
export const removeMemeCollect = send('/collect/cancel/');
