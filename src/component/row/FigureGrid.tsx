import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { FigureText } from '@/component/text/FigureText';
import { useFigureColumns } from './useFigureColumns';

export interface Figure {
  title: string;
  /** A text, or a view that follows a price by itself. */
  value: ReactNode;
  /** Explains the title. */
  onAsk?: () => void;
}

/** What a card tells in numbers, by threes where there is room. */
export const FigureGrid = ({ figures }: { figures: readonly Figure[] }) => {
  const style = useStyle(styles);
  const { columns, width } = useFigureColumns();
  return (
    <View style={style.grid}>
      {figures.map(({ title, value, onAsk }, i) => {
        const isLast = i % columns === columns - 1;
        const caption = [style.caption, isLast && style.end];
        return (
          <View key={title} style={[style.figure, { width }, isLast && style.last]}>
            {onAsk ? (
              <View>
                <DottedUnderlineText value={title} onPress={onAsk} textStyle={caption} />
              </View>
            ) : (
              <Text style={caption}>{title}</Text>
            )}
            {typeof value === 'string' ? (
              <FigureText style={[style.value, isLast && style.end]}>{value}</FigureText>
            ) : (
              value
            )}
          </View>
        );
      })}
    </View>
  );
};

const styles = createStyles((t) => ({
  grid: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 10 },
  // Figures alone would start at the left, also where lines start at the right.
  figure: { paddingEnd: 8, gap: 2, alignItems: 'flex-start' },
  last: { paddingEnd: 0, alignItems: 'flex-end' },
  end: { textAlign: 'right' },
  caption: { ...font.tag, color: t.secondary },
  value: { ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
}));
