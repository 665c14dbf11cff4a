import { readNumber } from '@/component/form/number/parseNumberInput';
import type { DualPair } from '@/earn/dual/productGroups';
import type { DualProduct } from '@/earn/dual/terms';

/** Maximum distance of a strike from the searched price, as a fraction. */
const maxDistance = 0.05;

/** Parses a search such as "btc 90000" into coins and a price. */
export const readSearch = (text: string): { coins: string[]; price?: number } => {
  const searchTerms = text
    .toUpperCase()
    .split(/[\s/]+/)
    .filter(Boolean);
  const coins = searchTerms.filter((word) => /\p{L}/u.test(word));
  const prices = searchTerms
    .filter((word) => !coins.includes(word))
    .map((word) => Number(readNumber(word).value));
  return { coins, price: prices.find((price) => price > 0) };
};

/** Whether each searched coin is, or begins, one of the pair's coins. */
export const matchesCoins = ({ base, currency }: DualPair, coins: readonly string[]) =>
  coins.every((coin) => [base, currency].some((pairCoin) => pairCoin.startsWith(coin)));

export const matchesPrice = ({ strike }: Pick<DualProduct, 'strike'>, price: number | undefined) =>
  price === undefined || Math.abs(Number(strike) - price) <= price * maxDistance;
