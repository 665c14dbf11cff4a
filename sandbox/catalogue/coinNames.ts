import { createRequire } from 'node:module';
import { stockNames } from './stockTokens';

const pictured: { symbol: string; name: string }[] = createRequire(import.meta.url)(
  'cryptocurrency-icons/manifest.json',
);

const ownNames = { TON: 'Toncoin', XAUG: 'Gold', OILB: 'Crude oil' };

/** The full names of coins that have one, by code. */
export const coinNames = new Map<string, string>([
  ...pictured.map(({ symbol, name }) => [symbol, name] as const),
  ...Object.entries(ownNames),
  ...stockNames,
]);
