import { View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { ParamsList } from '@/component/row/ParamsList';
import type { BonusCoupon } from '@/earn/coupons/bonusCoupon';
import { baseOf } from '@/earn/products/attributes';
import { useProductCardAprDisplayMode } from '@/earn/products/earnSettings';
import { termText } from '@/earn/views/termText';
import { YearlyRateText } from '@/earn/views/YearlyRateText';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useDateFormatter } from '@/network/date/DateFormatter';
import type { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ProductProps } from './ProductPageConfig';
import { pageConfigOf } from './productPageConfigs';

interface Props extends Pick<ProductProps, 'tag' | 'product'> {
  /** Yearly rate, as a fraction. */
  rate: SafeDecimal | undefined;
  /** The user's coupons by product id. */
  coupons?: ReadonlyMap<string, BonusCoupon>;
}

/** Yearly rate and terms of a product. */
export const ProductFacts = ({ tag, product, rate, coupons }: Props) => {
  const st = useStr();
  const num = useNum();
  const { year_minute: date } = useDateFormatter();
  const style = useStyle(styles);
  const { coin, min_amount: minAmount, profit_info } = product;
  const period = profit_info?.profit_issue_duration;
  const { facts, rateTitle } = pageConfigOf(tag, product);
  const texts = { st, num, date, coupons };
  // Whether `rate` is the expected one, instead of that of the last day. Only products with a `rateTitle` have both.
  const isNext = useProductCardAprDisplayMode(rateTitle !== undefined) === 'expected_apr';
  return (
    <>
      <View style={style.head}>
        <YearlyRateText isBig rate={rate} title={rateTitle?.(product, isNext, texts)} />
        <IconCoinMarket
          // Arbitrage products are named after a pair: the icon is that of its base coin.
          target={baseOf(product) ?? coin}
          size={40}
        />
      </View>
      <ParamsList
        omitEmpty
        data={[
          { title: st('earn_product_term'), value: termText(product, { st, num }) },
          {
            title: st('earn_product_profits'),
            // The duration is in seconds.
            value: period ? st('earn_profit_every', { hours: period / 3600 }) : undefined,
          },
          {
            title: st('earn_product_least'),
            value: minAmount && num(minAmount, { coin: SymbolDataProvider.getCoinDisplay(coin) }),
          },
          ...(facts?.(product, texts) ?? []),
        ]}
      />
    </>
  );
};

const styles = createStyles(() => ({
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
}));
