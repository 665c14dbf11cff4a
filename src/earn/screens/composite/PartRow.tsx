import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CheckboxIcon } from '@/component/choice/CheckboxIcon';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { baseOf } from '@/earn/products/attributes';
import type { EarnPart } from '@/earn/terms';

interface Figure {
  value: string;
  /** Shows the value in the color of gains. */
  isPositive?: boolean;
  secondLine?: string;
}

interface Props {
  product: EarnPart;
  /** Text below the name. */
  note?: string;
  /** Badge above the row. */
  badge?: ReactNode;
  /** Columns after the name. */
  middle?: Figure;
  end?: Figure;
  /** Set in lists where parts can be selected. */
  isSelected?: boolean;
  /** Whether only one part can be selected. */
  isSingleChoice?: boolean;
  /** Ignores presses and dims the row. A row without `onPress` isn't dimmed. */
  disabled?: boolean;
  onPress?: () => void;
}

/** Width of the number columns in all lists of parts. */
export const figureColumn = { width: '25%', alignItems: 'flex-end' } as const;

/** The base coin of a part, if known, and the invested coin. */
const coinsOf = (product: EarnPart) => {
  const base = baseOf(product);
  return base ? [base, product.coin] : [product.coin];
};

const FigureColumn = ({ value, isPositive, secondLine }: Figure) => {
  const style = useStyle(styles);
  return (
    <View style={style.figure}>
      <Text style={[style.value, isPositive && style.gain]}>{value}</Text>
      {secondLine !== undefined && <Text style={[style.secondLine, style.end]}>{secondLine}</Text>}
    </View>
  );
};

/** A row with one of the products over which a portfolio distributes the money. Its columns match `PartColumns`. */
export const PartRow = ({ product, note, badge, middle, end, isSelected, onPress, ...props }: Props) => {
  const style = useStyle(styles);
  const choice = props.isSingleChoice ? 'radio' : 'checkbox';
  return (
    <View style={[style.card, isSelected && style.chosen, props.disabled && style.disabledRow]}>
      {badge}
      <TouchableOpacity
        role={isSelected === undefined ? 'button' : choice}
        aria-checked={isSelected}
        disabled={!onPress || props.disabled}
        hitSlop={12}
        onPress={onPress}
        style={style.row}
      >
        {isSelected !== undefined && <CheckboxIcon isOn={isSelected} />}
        <View style={style.coins}>
          {coinsOf(product).map((coin, i) => (
            <IconCoinMarket key={coin} target={coin} size={20} style={i > 0 && style.next} />
          ))}
        </View>
        <View style={style.words}>
          <Text numberOfLines={2} style={style.name}>
            {product.product_name}
          </Text>
          {note !== undefined && <Text style={style.secondLine}>{note}</Text>}
        </View>
        {middle && <FigureColumn {...middle} />}
        {end && <FigureColumn {...end} />}
      </TouchableOpacity>
    </View>
  );
};

const styles = createStyles((t) => ({
  card: {
    minHeight: 56,
    justifyContent: 'center',
    gap: 8,
    padding: 12,
    borderWidth: 1,
    borderRadius: corner.card,
    borderColor: t.divider,
    backgroundColor: t.card,
  },
  chosen: { borderColor: t.velkor },
  disabledRow: { opacity: 0.5 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  coins: { flexDirection: 'row' },
  next: { marginStart: -8 },
  words: { flex: 1, minWidth: 0 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  figure: figureColumn,
  value: {
    ...font.body,
    fontWeight: '600',
    textAlign: 'right',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  gain: { color: t.increase },
  secondLine: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  end: { textAlign: 'right' },
}));
