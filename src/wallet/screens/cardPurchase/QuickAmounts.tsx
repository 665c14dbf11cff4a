/*
 * Offers payment amounts derived from the minimum payment; a press passes the amount as plain text
 * to `onChoose`. Until the minimum is known, the buttons keep their places, disabled and labelled
 * `--`.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { keepKeyboardOpen } from '@/platform/page/typing';

/** The buttons show these multiples of the smallest round amount. */
const factors = [1, 2.5, 5, 25];

/** Returns the first of 10, 20, 50, 100, 200, … that isn't below the minimum payment. */
const smallestRoundAmount = (min: number): number => {
  // The largest power of ten that isn't above the minimum, but at least 10. A minimum of 30 gives
  // 10, the candidates 10, 20, 50 and 100, and the result 50. The last candidate reaches any
  // finite minimum.
  const size = 10 ** Math.floor(Math.log10(Math.max(min, 10)));
  return [1, 2, 5, 10].map((factor) => factor * size).find((amount) => amount >= min) ?? size;
};

interface Props {
  /** Minimum payment; `undefined` while loading. */
  min: number | undefined;
  /**
   * Receives digits without currency or grouping: for a minimum of 30, the second button passes
   * `125`, which is 50 × 2.5.
   */
  onChoose: (amount: string) => void;
}

/** Buttons with round amounts. */
export const QuickAmounts = ({ min, onChoose }: Props) => {
  const num = useNum();
  const style = useStyle(styles);
  // At least 10, so even the factor 2.5 gives whole numbers, and `precision: 0` hides nothing: 10
  // leads to 10, 25, 50 and 250.
  const baseAmount = min === undefined ? undefined : smallestRoundAmount(min);
  return (
    <View style={style.row}>
      {factors.map((factor) => (
        <TouchableOpacity
          key={factor}
          role="button"
          {...keepKeyboardOpen}
          disabled={baseAmount === undefined}
          onPress={() => baseAmount !== undefined && onChoose(String(baseAmount * factor))}
          style={style.amount}
        >
          <Text numberOfLines={1} style={style.text}>
            {baseAmount === undefined ? '--' : num(baseAmount * factor, { precision: 0 })}
          </Text>
        </TouchableOpacity>
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', gap: 8 },
  amount: {
    flex: 1,
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 4,
    borderRadius: corner.control,
    backgroundColor: t.bgSub,
  },
  text: { fontSize: 14, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
}));
