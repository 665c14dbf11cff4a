import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Constants } from '@/platform/constants';

interface Param {
  title: string;
  value: string;
}

/** Named values, one a row. A long value takes further lines; its name never does. */
export const ParamsList = ({ data }: { data: readonly Param[] }) => {
  const style = useStyle(styles);
  return data.map(({ title, value }) => (
    <View key={title} style={style.row}>
      <Text style={style.title}>{title}</Text>
      <Text style={style.value}>{value}</Text>
    </View>
  ));
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', columnGap: 16, paddingVertical: 8 },
  title: { flexShrink: 0, fontSize: 14, lineHeight: 20, color: t.accentSub },
  value: {
    flex: 1,
    textAlign: 'right',
    fontSize: 14,
    lineHeight: 20,
    fontWeight: Constants.bold,
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));
