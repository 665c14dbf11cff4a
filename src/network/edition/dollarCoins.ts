/**
 * - `price`: always worth one dollar, without requesting a price.
 * - `margin`: futures settled in it aren't coin-margined.
 * - `stock`: pays for stock tokens.
 * - `earn`: bots that invest it in earn products can join a group.
 */
type Use = 'price' | 'margin' | 'stock' | 'earn';

/** Stablecoins, and where they are treated as dollars. */
const uses: Record<string, readonly Use[]> = {
  USDT: ['price', 'margin', 'stock', 'earn'],
  USDC: ['price', 'margin', 'stock', 'earn'],
  // No longer offered, but existing products continue.
  BUSD: ['price', 'margin'],
  // Can be held and sold, but no market is settled in it.
  USDP: ['price'],
  // Too new to assume a fixed price.
  USD1: ['margin', 'stock'],
};

export const dollarCoinsFor = (use: Use): readonly string[] =>
  Object.keys(uses).filter((coin) => uses[coin]?.includes(use));

/** VAVERU, the demo money of futures accounts, counts as well: some users see it as USDT. */
const dollars: ReadonlySet<string> = new Set([...dollarCoinsFor('price'), 'VAVERU']);
/** Whether amounts in a coin are written as dollars. */
export const isDollar = (coin: string): boolean => dollars.has(coin);
