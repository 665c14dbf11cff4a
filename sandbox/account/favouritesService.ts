// Simulates the service for favourite pairs.

import { ok } from '../core/envelope';
import { oncePerWorld } from '../core/oncePerWorld';
import type { Service } from '../core/service';
import { withUser } from './withUser';

interface Item {
  base: string;
  quote: string;
}

const market = 'velkor.v2';
/**
 * Compares exactly, so both pairs must already be in the stored lower case; pairs from a request
 * go through `toStored` first.
 */
const isSame = (a: Item) => (b: Item) => a.base === b.base && a.quote === b.quote;
const without = (list: Item[], removed: Item[]) => list.filter((item) => !removed.some(isSame(item)));

/**
 * Shared by all users without a stored list, so handlers must build new arrays and never change
 * this one.
 */
const defaultPairs = ['btc', 'eth', 'bnb'].map((base) => ({ base, quote: 'usdt' }));
/** The exchange stores pairs in lower case. */
const toStored = ({ base, quote }: Item): Item => ({ base: base.toLowerCase(), quote: quote.toLowerCase() });

const listsIn = oncePerWorld(() => new Map<string, Item[]>());

const listToWire = (list: Item[]) => ok({ list: list.map((item) => ({ ...item, market })) });

export const favouritesService: Service = {
  hosts: ['collectSymbolHost'],
  register: (app, world) => {
    const lists = listsIn(world);
    // The defaults apply only until the first change, which stores them along with it. A list that
    // the user has emptied stays empty, because `??` doesn't replace `[]`.
    const listOf = (userId: string) => lists.get(userId) ?? defaultPairs;

    // The market is searched in upper case, such as "BTC/USDT" for btc and usdt. A pair that it
    // doesn't find counts as no meme.
    const isMeme = ({ base, quote }: Item) =>
      world.market.find(`${base}/${quote}`.toUpperCase())?.kind === 'meme';

    app.get(
      '/collect/list/',
      withUser(world, ({ userId }, _body, query) =>
        listToWire(listOf(userId).filter((item) => query.need_meme === '1' || !isMeme(item))),
      ),
    );
    app.get(
      '/meme/collect/list/',
      withUser(world, ({ userId }) => listToWire(listOf(userId).filter(isMeme))),
    );
    app.post(
      '/collect/add/',
      withUser(world, ({ userId }, body: { list: Item[] }) => {
        // Pairs that are already favourites are dropped here and so keep their position.
        const added = without(body.list.map(toStored), listOf(userId));
        // As in the app's own list, several pairs come first, and a single one last.
        lists.set(userId, added.length > 1 ? [...added, ...listOf(userId)] : [...listOf(userId), ...added]);
        return ok({});
      }),
    );
    app.post(
      '/collect/cancel/',
      withUser(world, ({ userId }, body: { list: Item[] }) => {
        lists.set(userId, without(listOf(userId), body.list.map(toStored)));
        return ok({});
      }),
    );
    app.post(
      '/collect/sort/',
      withUser(world, ({ userId }, body: { list: Item[]; del_list: Item[] }) => {
        // An empty list keeps the order: the request only removes pairs.
        const sorted = body.list.length ? body.list.map(toStored) : listOf(userId);
        // Removal comes after sorting, so a pair in both lists is removed.
        lists.set(userId, without(sorted, body.del_list.map(toStored)));
        return ok({});
      }),
    );
    app.post(
      '/collect/top/',
      withUser(world, ({ userId }, body: { coin: Item }) => {
        const top = toStored(body.coin);
        // Removing the pair first prevents a duplicate: eth on top of btc, eth, bnb gives eth,
        // btc, bnb. A pair that wasn't a favourite is added.
        lists.set(userId, [top, ...without(listOf(userId), [top])]);
        return ok({});
      }),
    );
  },
};
