/*
 * Stacks a profit, its percentage and its period at the end of the row, leaving out the parts that
 * are undefined. The unit is nested in the text of the value, so both flow as one line, but it
 * keeps its own size and colour.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Figure } from '@/bot/card/BotPresentation';

/** Total profit in the header of a card. `since` is set if it covers only a part of the bot's running time. */
export const CardTotalProfit = ({ value, unit, percent, since, tone = 'plain' }: Figure) => {
  const style = useStyle(styles);
  return (
    <View style={style.profit}>
      <Text style={[style.total, style[tone]]}>
        {value}
        {unit !== undefined && <Text style={style.unit}>{` ${unit}`}</Text>}
      </Text>
      {percent !== undefined && <Text style={[style.percent, style[tone]]}>{percent}</Text>}
      {since !== undefined && <Text style={style.since}>{since}</Text>}
    </View>
  );
};

/**
 * `rise`, `fall` and `plain` are looked up by `tone`. Here `plain` needs an entry too, as it is
 * what gives the default tone its colour.
 */
const styles = createStyles((t) => ({
  profit: { alignItems: 'flex-end', gap: 2 },
  total: { ...font.large, fontWeight: '600', fontVariant: ['tabular-nums'] },
  percent: { ...font.label, fontVariant: ['tabular-nums'] },
  since: { ...font.label, color: t.secondary },
  unit: { fontSize: 11, fontWeight: '400', color: t.secondary },
  rise: { color: t.increase },
  fall: { color: t.decrease },
  plain: { color: t.accent },
}));
