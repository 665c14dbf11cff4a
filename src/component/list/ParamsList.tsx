/*
 * Lays out titles and values as rows, with the value aligned to the right, and keeps no state.
 */
import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Constants } from '@/platform/constants';

interface Param {
  /**
   * Also the key of the row, so it must be unique within `data`.
   */
  title: string;
  /**
   * Undefined and '' both drop the row, while "0" is shown.
   */
  value: string | undefined;
}

/** Named values, one a row; those that have none are left out. A long value is told in full. */
export const ParamsList = ({ data }: { data: readonly Param[] }) => {
  const style = useStyle(styles);
  return (
    <View>
      {data.map(
        ({ title, value }) =>
          value !== undefined &&
          value !== '' && (
            <View key={title} style={style.row}>
              <Text style={style.title}>{title}</Text>
              <Text selectable style={style.value}>
                {value}
              </Text>
            </View>
          ),
      )}
    </View>
  );
};

/**
 * The title takes up to 60% of the row and doesn't shrink; the value wraps within the rest.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', columnGap: 16, paddingVertical: 8 },
  title: { flexShrink: 0, maxWidth: '60%', fontSize: 14, lineHeight: 20, color: t.accentSub },
  value: {
    flex: 1,
    textAlign: 'right',
    wordBreak: 'break-word',
    fontSize: 14,
    lineHeight: 20,
    fontWeight: Constants.bold,
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));
