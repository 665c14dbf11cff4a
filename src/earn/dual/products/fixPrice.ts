import { map } from 'rxjs';
import { earnService } from '../../requests/olderService';
import { filterProduct } from './annualized';
import type { DualCoinType, DualProductRecord } from '../terms';

const { ask } = earnService('dual');

/** What a user has in mind. Shares are fractions. */
interface Search {
  base: string;
  dual_type: DualCoinType;
  /** A price, or how far from today's it shall lie at least. */
  strike?: string;
  bound_min?: string;
  /** Of the yearly rate. */
  target_min?: string;
  /** Days. */
  longest_period?: number;
}
const search = (query: Search) =>
  ask<{ products: DualProductRecord[] }>('products/select/', { ...query }).pipe(
    map(({ products }) => products.map((product) => filterProduct(product))),
  );

/** Finds products for a price that the user has in mind, the best first. */
export const fixPriceApi = {
  querySelectProducts: search,
  /** For a bot, which takes the first. */
  querySelectBotProducts: search,
};
