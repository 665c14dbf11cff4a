import { View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { PosterRow } from '@/share/poster';
import { FixedSizeText } from './FixedSizeText';
import { fontSizeFor } from './fontSizeFor';

const maxColumns = 3;

interface Props {
  rows: readonly PosterRow[];
  /** Values that need more lines are left out. */
  maxLines: number;
  isWide: boolean;
  availableWidth: number;
}

/**
 * Values with their titles on a poster, such as the investment and the running time of a bot: in a single column if the layout is
 * wide, otherwise side by side.
 */
export const TitledValues = ({ rows, maxLines, isWide, availableWidth }: Props) => {
  const style = useStyle(styles);
  const displayedRows = rows.slice(0, maxLines * (isWide ? 1 : maxColumns));
  const columnCount = () => {
    if (isWide) return 1;
    // Four values look better in two lines of two than in lines of three and one.
    return displayedRows.length < maxColumns || displayedRows.length === 4 ? 2 : maxColumns;
  };
  const columnWidth = availableWidth / columnCount();
  return (
    <View style={isWide ? style.column : style.rows}>
      {displayedRows.map(({ title, value }) => (
        <View key={title} style={{ width: columnWidth, paddingEnd: isWide ? 0 : 8 }}>
          <FixedSizeText numberOfLines={1} style={style.caption}>
            {title}
          </FixedSizeText>
          <FixedSizeText
            numberOfLines={1}
            style={[style.value, { fontSize: fontSizeFor(value, 14, columnWidth - 8) }]}
          >
            {value}
          </FixedSizeText>
        </View>
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  rows: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 12 },
  column: { gap: 8 },
  caption: { ...font.label, color: t.secondary },
  value: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
}));
