import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { DualCoinType, type DualProductRecord } from '../terms';

type Terms = Pick<
  DualProductRecord,
  | 'dual_type'
  | 'base'
  | 'currency'
  | 'base_profit'
  | 'profit_cos_ratio'
  | 'strike'
  | 'base_precision'
  | 'currency_precision'
>;

/** The two amounts of which one is paid at the end: in the base coin, or in the one that it is priced in. */
export const calculateDCFMReturn = (amount: Numeric, product: Terms) => {
  const { dual_type, base, currency, strike, base_precision = 8, currency_precision = 8 } = product;
  const rate = new SafeDecimal(product.base_profit).times(new SafeDecimal(product.profit_cos_ratio));
  const grown = new SafeDecimal(amount).times(rate.plus(1));
  const isBase = dual_type === DualCoinType.base;
  const { formatterDecimalToStr } = NumberCommonUtils;
  return {
    lowerReturn: formatterDecimalToStr(isBase ? grown : grown.div(strike), base_precision),
    lowerReturnUnit: base,
    biggerReturn: formatterDecimalToStr(isBase ? grown.times(strike) : grown, currency_precision),
    biggerReturnUnit: currency,
  };
};
