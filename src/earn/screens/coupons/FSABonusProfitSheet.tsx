/*
 * Lists the terms of a running coupon next to the yearly rate of its product with and without it.
 * Everything is computed from the props while rendering; the sheet loads and changes nothing. Its
 * only way out is `onDone`, which serves both the close control and the button.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { BonusCoupon } from '@/earn/coupons/bonusCoupon';
import { bonusFactorText, roughTimeLeftText } from '@/earn/coupons/couponTerms';
import { earnKinds } from '@/earn/products/earnKinds';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { percentText } from '@/earn/views/percentText';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useDateFormatter } from '@/network/date/DateFormatter';

interface Props {
  tag: StakingModuleTag;
  product: EarnProduct;
  coupon: BonusCoupon;
  onDone: () => void;
}

/** Details of the active coupon of a product. */
export default function FSABonusProfitSheet({ tag, product, coupon, onDone }: Props) {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_minute: date } = useDateFormatter();
  // The tag selects the rate function of the product's kind. It is called twice below with the
  // same product, first without and then with the coupon, so the two rows differ only by what the
  // coupon adds.
  const { yearlyRate } = earnKinds[tag];
  // The coupon raises the interest of at most `max_amount`, even if more is invested.
  const { maturity_time: end = Number.NaN, max_amount: maxAmount } = coupon;
  // Without a `max_amount`, the value of that row is undefined rather than a formatted number, and
  // `omitEmpty` is set for such rows. A missing end becomes NaN, so that both the date and the
  // time left are still given a number.
  return (
    <SheetFrame
      title={st('earn_coupon')}
      onClose={onDone}
      actions={[{ text: st('got_it_title'), onPress: onDone }]}
    >
      <View style={style.content}>
        <ParamsList
          omitEmpty
          data={[
            { title: st('earn_coupon_without'), value: percentText(yearlyRate(product), num) },
            { title: st('earn_coupon_factor'), value: bonusFactorText(coupon, num) },
            { title: st('earn_coupon_with'), value: percentText(yearlyRate(product, coupon), num) },
            {
              title: st('earn_coupon_counts'),
              value:
                maxAmount &&
                num(maxAmount, { precision: 8, coin: SymbolDataProvider.getCoinDisplay(product.coin) }),
            },
            { title: st('earn_coupon_runs_until'), value: date(end) },
            { title: st('earn_coupon_left'), value: roughTimeLeftText(end) },
          ]}
        />
        <Text style={style.note}>{st('earn_redeem_coupon')}</Text>
      </View>
    </SheetFrame>
  );
}

const styles = createStyles((t) => ({
  content: { gap: 12 },
  note: {
    padding: 12,
    borderRadius: corner.control,
    ...font.label,
    color: t.accentSub,
    backgroundColor: t.bgSub,
  },
}));
