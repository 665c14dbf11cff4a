/**
 * - `price`: always counts as one dollar; no price is asked for.
 * - `margin`: futures that are settled in it are no coin-margined ones.
 * - `stock`: tokens of stocks are bought with it.
 * - `earn`: earn products of a group are valued in it.
 */
type Use = 'price' | 'margin' | 'stock' | 'earn';

/** The coins that stand for the US dollar, and where each counts as one. */
const uses: Record<string, readonly Use[]> = {
  USDT: ['price', 'margin', 'stock', 'earn'],
  USDC: ['price', 'margin', 'stock', 'earn'],
  // Nothing new is sold for it; what was begun with it goes on.
  BUSD: ['price', 'margin'],
  // Held and sold, but no market is settled in it.
  USDP: ['price'],
  // Young enough to have a price of its own.
  USD1: ['margin', 'stock'],
};

export const dollarCoinsFor = (use: Use): readonly string[] =>
  Object.keys(uses).filter((coin) => uses[coin]?.includes(use));

const dollars: ReadonlySet<string> = new Set(dollarCoinsFor('price'));
/** Whether a coin always counts as one dollar. */
export const isDollar = (coin: string): boolean => dollars.has(coin);
