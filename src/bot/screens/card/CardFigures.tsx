import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Figure } from '@/bot/card/BotFace';

/** One text with its parts in lines: a list draws hundreds of them while it scrolls. */
const Cell = ({ title, value, unit, tone = 'plain', isLast }: Figure & { isLast: boolean }) => {
  const style = useStyle(styles);
  return (
    <Text style={[style.cell, isLast && style.last, tone !== 'plain' && style[tone]]}>
      <Text style={style.title}>{`${title}\n`}</Text>
      {value}
      {unit !== undefined && <Text style={style.unit}>{` ${unit}`}</Text>}
    </Text>
  );
};

/** What a card tells in numbers, by threes. */
export const CardFigures = ({ figures }: { figures: readonly Figure[] }) => {
  const style = useStyle(styles);
  return (
    <View style={style.grid}>
      {figures.map((figure, i) => (
        <Cell key={figure.title} {...figure} isLast={i % 3 === 2} />
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  grid: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 8 },
  cell: {
    width: '33.33%',
    paddingEnd: 8,
    fontSize: 13,
    lineHeight: 18,
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  last: { paddingEnd: 0, textAlign: 'right' },
  title: { fontSize: 11, color: t.secondary },
  unit: { fontSize: 11, color: t.secondary },
  rise: { color: t.increase },
  fall: { color: t.decrease },
}));
