import { Text } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Figure } from '@/bot/card/BotPresentation';
import { useHideBalance } from '@/earn/views/useHideBalance';

/** A value of a bot. Values with a coin are masked if balances are hidden. `isLast`: the value is at the end of its row. */
export const BotFigure = ({ figure, isLast }: { figure: Figure; isLast: boolean }) => {
  const style = useStyle(styles);
  const { isHidden, HIDDEN_TEXT } = useHideBalance();
  const { value, unit, tone = 'plain' } = figure;
  return (
    <Text style={[style.value, style[tone], isLast && style.end]}>
      {isHidden && unit !== undefined ? HIDDEN_TEXT : value}
      {unit !== undefined && <Text style={style.unit}> {unit}</Text>}
    </Text>
  );
};

const styles = createStyles((t) => ({
  value: { ...font.label, fontVariant: ['tabular-nums'] },
  end: { textAlign: 'right' },
  unit: { fontSize: 11, color: t.secondary },
  rise: { color: t.increase },
  fall: { color: t.decrease },
  plain: { color: t.accent },
}));
