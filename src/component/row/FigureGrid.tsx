import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import { useFigureColumns } from './useFigureColumns';

export interface GridValue {
  title: string;
  /** A text, or a view with live data. In the last column, a view must align its text to the right itself. */
  value: ReactNode;
  /** Second line of the value, such as the same amount in another coin. */
  secondLine?: string;
  /** Opens an explanation of the title. */
  onAsk?: () => void;
}

/** A grid of labelled numbers with three columns, or two with large fonts. */
export const FigureGrid = ({ figures }: { figures: readonly GridValue[] }) => {
  const style = useStyle(styles);
  const { columns, width } = useFigureColumns();
  return (
    <View style={style.grid}>
      {figures.map(({ title, value, secondLine, onAsk }, i) => {
        const isInLastColumn = i % columns === columns - 1;
        const caption = [style.caption, isInLastColumn && style.end];
        return (
          <View key={title} style={[style.figure, { width }, isInLastColumn && style.last]}>
            {onAsk ? (
              // The wrapper lets `figure` align the title, which would otherwise align itself to the start.
              <View>
                <DottedUnderlineText value={title} onPress={onAsk} textStyle={caption} />
              </View>
            ) : (
              <Text style={caption}>{title}</Text>
            )}
            {typeof value === 'string' ? (
              <ShrinkingText style={[style.value, isInLastColumn && style.end]}>{value}</ShrinkingText>
            ) : (
              value
            )}
            {secondLine !== undefined && (
              <ShrinkingText style={[style.value, isInLastColumn && style.end]}>{secondLine}</ShrinkingText>
            )}
          </View>
        );
      })}
    </View>
  );
};

const styles = createStyles((t) => ({
  grid: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 10 },
  // Without `alignItems`, numbers would be on the left in right-to-left layouts.
  figure: { paddingEnd: 12, gap: 2, alignItems: 'flex-start' },
  last: { paddingEnd: 0, alignItems: 'flex-end' },
  end: { textAlign: 'right' },
  caption: { ...font.tag, color: t.secondary },
  value: { ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
}));
