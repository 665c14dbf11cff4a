/*
 * Draws a small icon of an order book and cycles its side filter when pressed. The component keeps
 * no state: the parent passes `value`, receives the next one through `onChange`, and must pass it
 * back for the icon and label to change.
 */
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { SideFilter } from './SideFilter';

interface Props {
  value: SideFilter;
  onChange: (next: SideFilter) => void;
}

/**
 * The cycle is both (undefined), buy, sell, and then both again, so three presses lead back to the
 * start.
 */
const nextOf = (value: SideFilter): SideFilter => {
  if (value === undefined) return 'buy';
  return value === 'buy' ? 'sell' : undefined;
};

/**
 * `undefined` has no entry of its own here, so the lookup replaces it with `both`.
 */
const names = {
  buy: 'order_book_show_buy',
  sell: 'order_book_show_sell',
  both: 'order_book_show_both',
} as const;

/** Button that switches between both sides of an order book, only bids, and only asks. */
export const OrderBookSwitcher = ({ value, onChange }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <TouchableOpacity
      aria-label={st(names[value ?? 'both'])}
      hitSlop={12}
      onPress={() => onChange(nextOf(value))}
      style={style.icon}
    >
      <View style={style.half} />
      <View style={style.sides}>
        {value !== 'buy' && <View style={[style.side, style.sell]} />}
        {value !== 'sell' && <View style={[style.side, style.buy]} />}
      </View>
    </TouchableOpacity>
  );
};

/**
 * With a gap of 2, the two columns are 7 wide. Two sides are 7 high each, and a single one fills
 * all 16.
 */
const styles = createStyles((t) => ({
  icon: { width: 16, height: 16, flexDirection: 'row', gap: 2 },
  half: { flex: 1, borderRadius: 2, backgroundColor: t.frame },
  sides: { flex: 1, gap: 2 },
  side: { flex: 1, borderRadius: 2 },
  buy: { backgroundColor: t.increase },
  sell: { backgroundColor: t.decrease },
}));
