import { createElement } from 'react';
import { Text, View } from 'react-native';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Figure } from '@/bot/card/BotFace';
import { unknown } from '@/bot/card/figureTexts';
import { showExplanation } from '@/component/alert/showExplanation';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useFigureColumns } from '@/component/row/useFigureColumns';

interface CellProps extends Figure {
  width: `${number}%`;
  isLast: boolean;
  /** Explains the figure. */
  onPress?: () => void;
}

/** One text with its parts in lines: a list draws hundreds of them while it scrolls. */
const Cell = ({ title, value, unit, tone = 'plain', width, isLast, onPress }: CellProps) => {
  const style = useStyle(styles);
  const text = (
    <Text
      style={[
        style.cell,
        { width: onPress ? '100%' : width },
        isLast && style.last,
        tone !== 'plain' && style[tone],
      ]}
    >
      <Text style={[style.title, onPress !== undefined && style.asked]}>{title}</Text>
      {`\n${value}`}
      {unit !== undefined && <Text style={style.unit}>{` ${unit}`}</Text>}
    </Text>
  );
  return onPress ? (
    <TouchableOpacity hitSlop={6} onPress={onPress} style={{ width }}>
      {text}
    </TouchableOpacity>
  ) : (
    text
  );
};

/** Money and prices will be known in a moment. What else isn't known isn't set, or has no answer yet. */
export const hasPlace = ({ about, value, unit }: Figure): boolean =>
  value !== unknown || unit !== undefined || about === 'price';

interface Props {
  figures: readonly Figure[];
  /** Tells what a profit is made of. Without it, nothing opens what the figures mean. */
  explain?: (profit: NonNullable<Figure['explanation']>) => void;
}

/** What a card tells in numbers, by threes where there is room. */
export const CardFigures = ({ figures, explain }: Props) => {
  const style = useStyle(styles);
  const { columns, width } = useFigureColumns();
  // Below a title that runs from right to left, a coin would stand before its number.
  const start = useRightToLeft() ? '\u200E' : '';
  if (!figures.length) return null;
  const draw = (figure: Figure, i: number) => {
    const { title, explanation, meaning: content } = figure;
    const tell = () => showExplanation({ title, content });
    const open = explanation ? () => explain?.(explanation) : content && tell;
    const press = explain && open ? open : undefined;
    return (
      <Cell
        {...figure}
        width={width}
        value={start + figure.value}
        isLast={i % columns === columns - 1}
        onPress={press}
      />
    );
  };
  // Told by their places, not by keys: in a list that scrolls, the next bot's figures take over these cells.
  return createElement(View, { style: style.grid }, ...figures.map(draw));
};

const styles = createStyles((t) => ({
  grid: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 8 },
  cell: {
    paddingEnd: 8,
    ...font.label,
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  last: { paddingEnd: 0, textAlign: 'right' },
  title: { fontSize: 11, color: t.secondary },
  asked: { textDecorationLine: 'underline', textDecorationStyle: 'dotted' },
  unit: { fontSize: 11, color: t.secondary },
  rise: { color: t.increase },
  fall: { color: t.decrease },
}));
