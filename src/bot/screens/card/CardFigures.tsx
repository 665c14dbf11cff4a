import { createElement } from 'react';
import { Text, View } from 'react-native';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Figure } from '@/bot/card/BotPresentation';
import { unknownText } from '@/bot/card/figureTexts';
import { showExplanation } from '@/component/alert/showExplanation';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useFigureColumns } from '@/component/row/useFigureColumns';

interface CellProps extends Figure {
  width: `${number}%`;
  /** In the last column, which is aligned to the end. */
  isLast: boolean;
  /** Opens an explanation. */
  onPress?: () => void;
}

/** A single text element with line breaks, as lists render hundreds of these while scrolling. */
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
      <Text style={[style.title, onPress !== undefined && style.explained]}>{title}</Text>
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

/** Hides missing values, except for amounts (which have a coin as `unit`) and prices: they are probably still loading. */
export const isFigureVisible = ({ about, value, unit }: Figure): boolean =>
  value !== unknownText || unit !== undefined || about === 'price';

/** The range chart shows these figures. */
export const isInRangeChart = ({ about }: Figure): boolean =>
  about === 'low' || about === 'high' || about === 'price';

/** Maximum number of figures on cards in lists. */
export const maxListFigures = 6;

interface Props {
  figures: readonly Figure[];
  /** Opens the components of a profit. Without this callback, no figure is pressable, not even those with a `meaning`. */
  explain?: (profit: NonNullable<Figure['breakdown']>) => void;
}

/** Grid of figures, with three columns if they fit. */
export const CardFigures = ({ figures, explain }: Props) => {
  const style = useStyle(styles);
  const { columns, width } = useFigureColumns();
  // Forces left to right: otherwise the coin would precede its number in right-to-left languages.
  const start = useRightToLeft() ? '\u200E' : '';
  if (!figures.length) return null;
  const pressActionOf = ({ title, breakdown, meaning }: Figure) => {
    if (!explain) return undefined;
    if (breakdown) return () => explain(breakdown);
    return meaning ? () => showExplanation({ title, content: meaning }) : undefined;
  };
  const renderFigure = (figure: Figure, i: number) => (
    <Cell
      {...figure}
      width={width}
      value={start + figure.value}
      isLast={i % columns === columns - 1}
      onPress={pressActionOf(figure)}
    />
  );
  // Without keys, so that scrolling lists can reuse the cells for the next bot's figures.
  return createElement(View, { style: style.grid }, ...figures.map(renderFigure));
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
  explained: { textDecorationLine: 'underline', textDecorationStyle: 'dotted' },
  unit: { fontSize: 11, color: t.secondary },
  rise: { color: t.increase },
  fall: { color: t.decrease },
}));
