import type { EarnProduct } from '@/earn/terms';

/** Special kinds of products, as listed in `attributes`. */
export const FSAProductAttrbutes = {
  autoRebalancing: 'autoRebalancing',
  newUser: 'newUser',
  vip: 'vip',
} as const;

/** Visibilities to request: without them, the response lacks portfolios. */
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

/** Whether the product pays staking rewards beside funding fees. Excludes parts, as their portfolio shows the rewards. */
export const isProductCompositeAndIncludeStakingRewards = (product?: EarnProduct): boolean =>
  product?.include_additional_staking_reward === true && !product.parent_composite_group_id;

/** Base coin of an arbitrage product. Its name is a pair, such as "BTC/USDT". */
export const baseOf = ({ product_name }: Pick<EarnProduct, 'product_name'>): string | undefined =>
  /^(\w+)\/\w+/.exec(product_name)?.[1];
