import type { EarnProduct } from '@/earn/terms';

// Properties of earn products, in which users invest coins for interest. `FSA` in names stands for futures-spot arbitrage, one kind
// of product, but the functions accept all kinds.

/** Special kinds of products, as listed in `attributes`. */
export const FSAProductAttrbutes = {
  autoRebalancing: 'autoRebalancing',
  newUser: 'newUser',
  vip: 'vip',
} as const;

/** Parameter of requests for products. Without it, the response lacks portfolios, which the server calls composite products. */
export const FSA_COMPOSITE_PARAM_VISIBILITYS: readonly string[] = ['public', 'composite'];

type Attributes = EarnProduct['attributes'];

/** Whether the exchange moves the money to the parts with the best rates. */
export const isProductAutoRebalancing = (attributes: Attributes): boolean =>
  attributes?.includes(FSAProductAttrbutes.autoRebalancing) ?? false;

/** Whether the product is for new users only. */
export const isProductNewUser = (attributes: Attributes): boolean =>
  attributes?.includes(FSAProductAttrbutes.newUser) ?? false;

/** Whether the product is for VIPs only. */
export const isFsaVipProduct = ({ attributes }: EarnProduct): boolean =>
  attributes?.includes(FSAProductAttrbutes.vip) ?? false;

/** Whether the product is a portfolio, which distributes the money over other products, its parts. */
export const isFsaCompositeProduct = ({ composite_products }: EarnProduct): boolean =>
  Boolean(composite_products?.length);

/**
 * Whether the product pays staking rewards beside funding fees. Despite the name, it needn't be a portfolio. False for the parts of
 * a portfolio, as the portfolio itself shows the rewards.
 */
export const isProductCompositeAndIncludeStakingRewards = (product?: EarnProduct): boolean =>
  product?.include_additional_staking_reward === true && !product.parent_composite_group_id;

/** Base coin of an arbitrage product. Its name is a pair, such as "BTC/USDT". */
export const baseOf = ({ product_name }: Pick<EarnProduct, 'product_name'>): string | undefined =>
  /^(\w+)\/\w+/.exec(product_name)?.[1];
