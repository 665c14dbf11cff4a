/*
 * Draws one pressable row for a product and opens its purchase sheet on press. The line under the
 * strike price depends on the list: with a market price it tells the distance to the strike or
 * that the strike has been passed, otherwise it names the pair. Mixed lists add a coin icon and
 * the remaining days, which the rows of a single pair leave out.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { DualProductCoinIcon } from '@/component/icon/DualProductCoinIcon';
import { TagView } from '@/component/text/TagView';
import { dualCoinFMVipProductToVo as withVipIncrease } from '@/earn/dual/products/annualized';
import { calcIndexPriceGapDecimal } from '@/earn/dual/products/productRules';
import { DualCoinType, type DualProduct } from '@/earn/dual/terms';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { openDualPurchase } from './openers';
import { pairName } from './pairName';
import { passedStrikeText } from './passedStrikeText';

interface Props {
  product: DualProduct;
  /** The pair's market price. Undefined while loading, and in mixed lists. */
  price?: string;
  /** Set in lists that mix several coins or end dates. */
  isMixed?: boolean;
}

/** A row with the strike price of a product, and its yearly rate. */
export const ProductItem = ({ product, price, isMixed = false }: Props) => {
  const texts = useDualTexts();
  const { st, num, title, daysLeft, rate: rateText } = texts;
  const style = useStyle(styles);
  const { secondarySub } = useTheme();
  const { base, currency, strike, dual_type, expire_time, annualizedValue } = product;
  const isSale = dual_type === DualCoinType.base;
  // In percent of the price, with a sign. There is no gap without a price, and the row then falls
  // back to naming the pair.
  const gap = calcIndexPriceGapDecimal({ latest: price, product });
  const passedStrikeNote = passedStrikeText(product, price, texts);
  const rate = rateText(annualizedValue);
  // How much higher the rate is for VIPs. The calculation applies the boost of a promotion to `profit_cos_ratio`. That of `product`
  // already contains the boost, so the original one is passed.
  const { isShowProfitIncrease, profitIncrease } = withVipIncrease({
    ...product,
    profit_cos_ratio: product.origin_profit_cos_ratio,
  });
  // Either the text or `false`. The label filters `false` out, and the tag isn't rendered for it.
  const vip = isShowProfitIncrease && `VIP +${profitIncrease}`;
  // The order of the checks matters. Mixed lists and missing prices come first because no distance
  // can be told there, and a passed strike must win over the distance, which would otherwise still
  // be shown.
  const detailsText = () => {
    if (isMixed || !gap) return st(isSale ? 'dual_item_sell' : 'dual_item_buy', { coin: pairName(product) });
    if (passedStrikeNote) return passedStrikeNote;
    // `num` expects a fraction for percentages. A strike of 102.3 at a price of 100 is a gap of
    // 2.3, divided to 0.023 and shown as +2.3%.
    const distance = num(gap.div(100), { style: 'percent', precision: 1, sign: 'always' });
    return st(isSale ? 'dual_item_sell_away' : 'dual_item_buy_away', { away: distance });
  };
  return (
    <TouchableOpacity
      role="button"
      // Starts with the visible text, for voice control.
      aria-label={[
        num(strike),
        detailsText(),
        vip,
        st('dual_item_label', { title: title(product), rate, days: daysLeft(expire_time) }),
      ]
        .filter(Boolean)
        .join(', ')}
      onPress={() => openDualPurchase(product)}
      style={style.row}
    >
      {isMixed && <DualProductCoinIcon base={base} quote={currency} imageSize={32} />}
      <View style={style.texts}>
        <Text style={style.strike}>{num(strike)}</Text>
        <Text style={[style.small, passedStrikeNote && style.passed]}>{detailsText()}</Text>
      </View>
      {isMixed && <Text style={style.days}>{daysLeft(expire_time)}</Text>}
      <View style={style.end}>
        <Text style={style.rate}>{rate}</Text>
        {vip && <TagView style={{ alignSelf: 'flex-end' }}>{vip}</TagView>}
      </View>
      <ForwardArrow size={16} color={secondarySub} />
    </TouchableOpacity>
  );
};

/**
 * Digits of equal width keep strikes and rates aligned from row to row, and the minimum width of
 * `end` does the same for short rates.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  texts: { flex: 1, gap: 2 },
  strike: { ...font.large, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  small: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  passed: { fontWeight: '600', color: t.accent },
  days: { ...font.body, color: t.secondary, fontVariant: ['tabular-nums'] },
  end: { minWidth: 72, alignItems: 'flex-end', gap: 2 },
  rate: {
    ...font.large,
    textAlign: 'right',
    color: t.increase,
    fontVariant: ['tabular-nums'],
  },
}));
