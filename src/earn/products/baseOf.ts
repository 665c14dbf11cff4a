import type { EarnProduct } from '../terms';

/** The coin that an arbitrage product holds and sells: products are named for their pair, as "BTC/USDT". */
export const baseOf = ({ product_name }: Pick<EarnProduct, 'product_name'>): string | undefined =>
  /^(\w+)\/\w+/.exec(product_name)?.[1];
