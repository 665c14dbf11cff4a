import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { DualCoinType } from '@/earn/dual/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useDualWords } from './useDualWords';

interface Outcome {
  coin: string;
  /** Nothing while it isn't known, or is hidden. */
  amount?: string;
}
interface Props {
  /** The coin that is put in: the other one comes back at the strike price itself. */
  type: DualCoinType | 'unknown';
  strike: string;
  /** What comes back at prices below the strike price, and above it. */
  below: Outcome;
  above: Outcome;
  /** The market's, now or at the end. */
  price?: string;
  /** Which of the two has come about. */
  came?: 'below' | 'above';
  /** A bot invests anew what isn't exchanged. */
  goesOn?: boolean;
}

/** How far along the line a price stands, in percent: a tenth off the strike price is half of its side. */
const placeOf = (price: string, strike: string) => {
  const gap = new SafeDecimal(price).div(strike).minus(1).toNumber();
  return 50 + 48 * Math.tanh(gap * 5.5);
};

/** What can become of a dual investment: the strike price divides a line of prices, and each side holds what comes back there. */
export const Outcomes = ({ type, strike, below, above, price, came, goesOn }: Props) => {
  const { st, num, priceNow, nameOf } = useDualWords();
  const style = useStyle(styles);
  const isSale = type === DualCoinType.base;
  const at = { price: num(strike) };
  const sides = [
    {
      side: 'below',
      when: st(isSale ? 'dual_side_below' : 'dual_side_not_above', at),
      isExchanged: !isSale,
      ...below,
    },
    {
      side: 'above',
      when: st(isSale ? 'dual_side_not_below' : 'dual_side_above', at),
      isExchanged: isSale,
      ...above,
    },
  ] as const;
  if (type === 'unknown') return null;
  const back = goesOn ? 'dual_side_again' : 'dual_side_back';
  const place = price === undefined ? undefined : placeOf(price, strike);
  const known = place !== undefined && (
    <Text style={style.price}>
      {st(came ? 'dual_price_end' : 'dual_price_now', { price: priceNow(price) })}
    </Text>
  );
  return (
    <LeftToRight>
      <View style={style.prices}>
        <View style={style.half}>{place !== undefined && place < 50 && known}</View>
        <Text style={style.strike}>{at.price}</Text>
        <View style={[style.half, style.end]}>{place !== undefined && place >= 50 && known}</View>
      </View>
      <View style={style.line}>
        <View style={style.mark} />
        {place !== undefined && <View style={[style.dot, { left: `${place}%` }]} />}
      </View>
      <View style={style.sides}>
        {sides.map(({ side, when, coin, amount, isExchanged }) => (
          <View key={side} style={[style.side, came !== undefined && came !== side && style.past]}>
            <Text style={style.when}>{when}</Text>
            <Text style={style.amount}>
              {/* Which coin comes back is known before there is an amount. */}
              {amount === undefined ? nameOf(coin) : num(amount, { precision: 8, of: nameOf(coin) })}
              {amount !== undefined && <Text style={style.coin}> {nameOf(coin)}</Text>}
            </Text>
            <Text style={style.when}>
              {isExchanged ? st(isSale ? 'dual_side_sold' : 'dual_side_bought') : st(back)}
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
