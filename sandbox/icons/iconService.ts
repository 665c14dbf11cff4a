// Simulates the server with icons of coins.

import { createReadStream, existsSync } from 'node:fs';
import { createRequire } from 'node:module';
import path from 'node:path';
import type { Service } from '../core/service';
import { comingCoins } from '../market/catalogue/listingService';
import { memeCoins, spotCoins } from '../market/coins';
import { drawCoin } from './drawCoin';

/**
 * Resolving the package's own `package.json` finds its installed folder, wherever the package
 * manager put it.
 */
const icons = path.join(
  path.dirname(createRequire(import.meta.url).resolve('cryptocurrency-icons/package.json')),
  '128/color',
);

const knownCoins = [...[...spotCoins, ...memeCoins].map(({ name }) => name), ...Object.keys(comingCoins)];
/**
 * Lower case matches the coin codes in requested file names: `NOVA` is found as `nova`.
 */
const coins = new Set(knownCoins.map((name) => name.toLowerCase()));

/** Icons of coins, from a free collection. Missing ones are drawn. */
export const iconService: Service = {
  hosts: ['iconHost'],
  register: (app) => {
    app.get<{ Params: { name: string } }>('/coin/:name', ({ params }, reply) => {
      // Only lower-case letters and digits may stand before `_3x.png`, so the code holds no slash
      // or dot when it becomes part of a path: `btc_3x.png` gives `btc`.
      const [, coin = ''] = /^([a-z\d]+)_3x\.png$/.exec(params.name) ?? [];
      const file = path.join(icons, `${coin}.png`);
      const hasIcon = existsSync(file);
      // A file in the collection is enough, even for a coin unknown here. Without one, only listed
      // or coming coins get a drawing.
      if (!hasIcon && !coins.has(coin)) return reply.code(404).send();
      return reply
        .type('image/png')
        .header('Cache-Control', 'max-age=86400')
        .send(hasIcon ? createReadStream(file) : drawCoin(coin));
    });
  },
};
