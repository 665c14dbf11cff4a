/*
 * Renders a row for each required deposit, with its name, the deposited and the required amount,
 * and a bar for the ratio of the two. The ratio is calculated with `SafeDecimal`, while the texts
 * format the amounts as they were passed in.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { FractionBar } from '@/component/progress/FractionBar';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { BonusTaskState } from '@/rewards/bonuses/tasks';
import type { BonusConditionType } from '@/rewards/bonuses/terms';

/**
 * The `Record` type makes a condition type without a text a compile error.
 */
const names: Record<BonusConditionType, PlainMessageId> = {
  deposit_first: 'bonus_task_register_deposit_first',
  deposit_cumulative: 'bonus_task_register_deposit_cumulative',
};

/** Required deposits for a bonus, with the user's progress. */
export const Conditions = ({ conditions }: Pick<BonusTaskState, 'conditions'>) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { green } = useTheme();
  // The type is also the row's key, so a list must not contain the same type twice.
  return conditions.map(({ type, coin, amount, depositedAmount }) => {
    // A required amount of zero counts as met, which also avoids dividing by zero. Otherwise 25 of
    // 100 gives 0.25, and 150 of 100 gives 1.5, as the ratio isn't capped here.
    const requiredAmount = new SafeDecimal(amount);
    const progress = requiredAmount.isZero()
      ? 1
      : new SafeDecimal(depositedAmount).dividedBy(requiredAmount).toNumber();
    // `of` formats a number like an amount of the coin, but omits the coin's name.
    return (
      <View key={type} style={style.condition}>
        <View style={style.line}>
          <Text style={style.name}>{st(names[type])}</Text>
          <Text style={style.figure}>
            {`${num(depositedAmount, { precision: 2, of: coin })} / ${num(amount, { precision: 2, coin })}`}
          </Text>
        </View>
        <FractionBar share={progress} color={green} />
      </View>
    );
  });
};

const styles = createStyles((t) => ({
  condition: { gap: 8 },
  line: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 12 },
  name: { ...font.body, color: t.accent },
  figure: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
}));
