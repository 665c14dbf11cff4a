// Simulates the service for descriptions of coins.

import { createHash } from 'node:crypto';
import { fail, ok } from '../../core/envelope';
import type { Service } from '../../core/service';
import { circulatingSupplyOf, memeCoins, spotCoins } from '../coins';
import { coinNames } from './coinNames';

/**
 * A SHA-1 hash has 20 bytes, so this gives `0x` and 40 lower-case digits. The same code gives the
 * same address after each restart.
 */
const contractOf = (coin: string) => `0x${createHash('sha1').update(coin).digest('hex')}`;

/**
 * Leads from an address back to its coin, for meme coins only. Spot coins have an address in their
 * description but can't be found by it.
 */
const memesByAddress = new Map(memeCoins.map(({ name }) => [contractOf(name), name]));
const descriptions = new Map(
  [...spotCoins, ...memeCoins].map(({ name, volume }) => [
    name,
    {
      coin: name,
      contract_address: contractOf(name),
      description: `${name} is a coin of the sandbox.`,
      circulate: String(Math.round(circulatingSupplyOf({ volume }))),
    },
  ]),
);

/** Descriptions, full names and contract addresses of coins. */
export const coinService: Service = {
  hosts: ['quotation'],
  register: (app) => {
    app.get<{ Querystring: { base?: string } }>('/coin_encyclopedia', ({ query: { base = '' } }) => {
      const record = descriptions.get(base);
      return record ? ok(record) : fail(404, `Nothing is known of "${base}"`);
    });
    // Unknown coins are left out without an error, so the answer can be shorter than the request.
    // Match records by `coin`, not by position.
    app.post<{ Body: { base_list: string[] } }>(
      '/coin_encyclopedia/batch',
      {
        schema: {
          body: {
            type: 'object',
            required: ['base_list'],
            properties: { base_list: { type: 'array', items: { type: 'string' } } },
          },
        },
      },
      ({ body }) => ok(body.base_list.flatMap((base) => descriptions.get(base) ?? [])),
    );
    app.post<{ Body: { symbols: string[] } }>(
      '/symbol/full_name',
      {
        schema: {
          body: {
            type: 'object',
            required: ['symbols'],
            properties: { symbols: { type: 'array', items: { type: 'string' } } },
          },
        },
      },
      ({ body: { symbols } }) => {
        // `symbols` are coins. An empty list requests the names of all of them.
        const requested = symbols.length ? symbols : spotCoins.map(({ name }) => name);
        // Coins without a known name are missing from the answer. Names of meme coins must be
        // requested explicitly, because the list for an empty request holds spot coins only.
        return ok(
          Object.fromEntries(
            requested.flatMap((coin) => (coinNames.has(coin) ? [[coin, coinNames.get(coin)]] : [])),
          ),
        );
      },
    );
    // Finds a meme coin by its whole address, in upper or lower case, since the stored addresses
    // are lower case. No match is a successful answer with an empty list, unlike the error for an
    // unknown coin in `/coin_encyclopedia`.
    app.get<{ Querystring: { contract_address?: string } }>('/meme/search_address', ({ query }) => {
      const address = query.contract_address?.toLowerCase() ?? '';
      const base = memesByAddress.get(address);
      return ok({ items: base ? [{ base, quote: 'USDT', contract_address: address }] : [] });
    });
  },
};
