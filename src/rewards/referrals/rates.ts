import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { type Product, products } from './products';
import type { LevelInfo, RebateShares } from './rebateRecords';

/** Share of invited friends' fees that the user gets, as a fraction; `NaN` if unknown. */
export const rateOf = (levelInfo: LevelInfo, { rateField }: Pick<Product, 'rateField'>): Numeric =>
  orNaN(levelInfo[rateField]?.current_level_data.level_ration);

/**
 * Total monthly trading volume of the given products. A missing one counts as 0: only that of futures bots can be missing, and the
 * server then includes it in the volume of futures.
 */
export const tradingVolumeOf = (levelInfo: LevelInfo, rateFields: readonly Product['rateField'][]): string =>
  rateFields
    .reduce(
      (sum, rateField) => sum.plus(levelInfo[rateField]?.current_level_data.trade_total ?? 0),
      new SafeDecimal(0),
    )
    .toFixed();

/** Rounds a fraction down to a whole percentage: 0.129 becomes 0.12. */
const toWholePercent = (ratio: SafeDecimal): number =>
  SafeDecimal.max(0, ratio).toDecimalPlaces(2, SafeDecimal.ROUND_DOWN).toNumber();

/** Splits each product's rebate between the user and invited friends. Leaves out products with an unknown rate. */
export const splitRates = (levelInfo: LevelInfo, friendsShares: RebateShares = {}) =>
  products.flatMap((product) => {
    const rate = new SafeDecimal(rateOf(levelInfo, product));
    const friendsShare = friendsShares[product.shareField] ?? 0;
    if (rate.isNaN()) return [];
    return {
      ...product,
      /** Fraction of the fees, like both shares, which add up to it. */
      rate: toWholePercent(rate),
      userShare: toWholePercent(rate.minus(friendsShare)),
      friendsShare,
    };
  });

/** Whether the user gets a rebate for any product, which they can then share with friends. Beginners can have none. */
export const hasRebate = (levelInfo: LevelInfo): boolean =>
  splitRates(levelInfo).some(({ rate }) => rate > 0);

export type RateSplit = ReturnType<typeof splitRates>[number];
