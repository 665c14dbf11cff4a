import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { DualCoinType } from '@/earn/dual/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useDualTexts } from './useDualTexts';

interface Payout {
  coin: string;
  /** Undefined while unknown, or if amounts are hidden. */
  amount?: string;
}
interface Props {
  /** The invested coin. Exactly at the strike price, it is converted to the other one. */
  type: DualCoinType | 'unknown';
  strike: string;
  /** Payouts at prices below and above the strike price. */
  below: Payout;
  above: Payout;
  /** Current market price. After the end of the investment, the price at the end. */
  price?: string;
  /** The payout that was made. Undefined before the end of the investment. */
  paidSide?: 'below' | 'above';
  /** Whether a bot reinvests the money unless it is converted. */
  isReinvesting?: boolean;
}

/** Position of a price on the line, in percent. Strongly nonlinear: 10% above the strike price is at half of the right side. */
const positionOf = (price: string, strike: string) => {
  const gap = new SafeDecimal(price).div(strike).minus(1).toNumber();
  return 50 + 48 * Math.tanh(gap * 5.5);
};

/** The two possible payouts of a dual investment, on a price line that is divided by the strike price. */
export const PayoutComparison = ({ type, strike, below, above, price, paidSide, isReinvesting }: Props) => {
  const { st, num, priceText, nameOf } = useDualTexts();
  const style = useStyle(styles);
  // The base coin is sold if the price rises to the strike price; the quote coin buys if it falls to it.
  const isSale = type === DualCoinType.base;
  const strikeText = { price: num(strike) };
  const sides = [
    {
      side: 'below',
      when: st(isSale ? 'dual_side_below' : 'dual_side_not_above', strikeText),
      isConverted: !isSale,
      ...below,
    },
    {
      side: 'above',
      when: st(isSale ? 'dual_side_not_below' : 'dual_side_above', strikeText),
      isConverted: isSale,
      ...above,
    },
  ] as const;
  if (type === 'unknown') return null;
  const unconvertedText = isReinvesting ? 'dual_side_again' : 'dual_side_back';
  const offset = price === undefined ? undefined : positionOf(price, strike);
  const priceLabel = offset !== undefined && (
    <Text style={style.price}>
      {st(paidSide ? 'dual_price_end' : 'dual_price_now', { price: priceText(price) })}
    </Text>
  );
  return (
    <LeftToRight>
      <View style={style.prices}>
        <View style={style.half}>{offset !== undefined && offset < 50 && priceLabel}</View>
        <Text style={style.strike}>{strikeText.price}</Text>
        <View style={[style.half, style.end]}>{offset !== undefined && offset >= 50 && priceLabel}</View>
      </View>
      <View style={style.line}>
        <View style={style.mark} />
        {offset !== undefined && <View style={[style.dot, { left: `${offset}%` }]} />}
      </View>
      <View style={style.sides}>
        {sides.map(({ side, when: condition, coin, amount, isConverted }) => (
          <View key={side} style={[style.side, paidSide !== undefined && paidSide !== side && style.past]}>
            <Text style={style.when}>{condition}</Text>
            <Text style={style.amount}>
              {/* The coin is known before the amount. `of` only affects the format: the coin follows in a smaller font. */}
              {amount === undefined ? nameOf(coin) : num(amount, { precision: 8, of: nameOf(coin) })}
              {amount !== undefined && <Text style={style.coin}> {nameOf(coin)}</Text>}
            </Text>
            <Text style={style.when}>
              {isConverted
                ? st(isSale ? 'dual_side_sold' : 'dual_side_bought', strikeText)
                : st(unconvertedText)}
            </Text>
          </View>
        ))}
      </View>
    </LeftToRight>
  );
};

const styles = createStyles((t) => ({
  prices: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  half: { flex: 1 },
  end: { alignItems: 'flex-end' },
  price: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  strike: {
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderRadius: corner.tag,
    overflow: 'hidden',
    ...font.label,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.bg,
    backgroundColor: t.accent,
  },
  line: { height: 2, marginVertical: 12, backgroundColor: t.frame },
  mark: {
    position: 'absolute',
    left: '50%',
    top: -12,
    width: 2,
    height: 26,
    marginLeft: -1,
    backgroundColor: t.accent,
  },
  dot: {
    position: 'absolute',
    top: -5,
    width: 12,
    height: 12,
    marginLeft: -6,
    borderRadius: 6,
    borderWidth: 2,
    borderColor: t.bg,
    backgroundColor: t.accent,
  },
  sides: { flexDirection: 'row', gap: 8 },
  side: { flex: 1, gap: 4, padding: 12, borderRadius: corner.control, backgroundColor: t.fill },
  past: { opacity: 0.5 },
  when: { ...font.label, color: t.secondary },
  amount: {
    ...font.large,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  coin: { fontSize: 12, fontWeight: '400', color: t.secondary },
}));
