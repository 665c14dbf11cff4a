// Lists the names of simulated coins.

import { createRequire } from 'node:module';
import { memeCoins, spotCoins } from '../coins';
import { stockNames } from './stockTokens';

const coinsWithIcon: { symbol: string; name: string }[] = createRequire(import.meta.url)(
  'cryptocurrency-icons/manifest.json',
);

const ownNames = { TON: 'Toncoin', XAUG: 'Gold', OILB: 'Crude oil' };

/** Full names of coins, by code. Later sources replace earlier ones; the first only capitalizes the code. */
export const coinNames = new Map<string, string>([
  ...[...spotCoins, ...memeCoins].map(({ name }) => [name, name[0] + name.slice(1).toLowerCase()] as const),
  ...coinsWithIcon.map(({ symbol, name }) => [symbol, name] as const),
  ...Object.entries(ownNames),
  ...stockNames,
]);
