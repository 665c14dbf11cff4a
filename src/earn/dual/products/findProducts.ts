import { readNumber } from '@/component/form/number/parseNumberInput';
import type { DualPair } from '@/earn/dual/DCMV2';
import type { DualProduct } from '@/earn/dual/terms';

/** So far from the price that one has in mind a product may be, as a share of it. */
const reach = 0.05;

/** "btc 90000": the coins that are meant, and the price that one has in mind. */
export const readSearch = (text: string): { coins: string[]; price?: number } => {
  const words = text
    .toUpperCase()
    .split(/[\s/]+/)
    .filter(Boolean);
  const coins = words.filter((word) => /\p{L}/u.test(word));
  const prices = words.filter((word) => !coins.includes(word)).map((word) => Number(readNumber(word).value));
  return { coins, price: prices.find((price) => price > 0) };
};

/** Each coin that was typed is one of the pair's; a beginning is enough. */
export const isMeant = ({ base, currency }: DualPair, coins: readonly string[]) =>
  coins.every((coin) => [base, currency].some((known) => known.startsWith(coin)));

export const isNear = ({ strike }: Pick<DualProduct, 'strike'>, price: number | undefined) =>
  price === undefined || Math.abs(Number(strike) - price) <= price * reach;
