import { map } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';

// Spare: see `SnarlowManager`.

/** A favourite pair. */
export interface Collect {
  base: string;
  quote: string;
}

const isCollect = (value: unknown): value is Collect =>
  isRecord(value) && typeof value.base === 'string' && typeof value.quote === 'string';

/** The favourites of a list that comes from outside; none when it is no list. */
export const readCollects = (list: unknown): Collect[] => (Array.isArray(list) ? list.filter(isCollect) : []);

const place = (path: string) => ({
  url: `${getTradeDependencyInstance().getRunTimeHost().collectSymbolHost}${path}`,
  authType: AuthType.Access,
});

// The server keeps some coins in lower case.
const readReply = (reply: unknown) =>
  readCollects(isRecord(reply) ? reply.list : undefined).map((collect) => ({
    ...collect,
    base: collect.base.toUpperCase(),
    quote: collect.quote.toUpperCase(),
  }));

/** The favourites of the meme-coin market. */
export const memeCollectList = () => Network.get(place('/meme/collect/list/')).pipe(map(readReply));

/** The favourites of all markets. */
export const allCollectList = () =>
  Network.get({ ...place('/collect/list/'), data: { need_meme: 1 } }).pipe(map(readReply));

const send = (path: string) => (pairs: Collect | readonly Collect[]) =>
  Network.post({ ...place(path), data: { list: [pairs].flat() } });

export const addMemeCollect = send('/collect/add/');
export const removeMemeCollect = send('/collect/cancel/');
