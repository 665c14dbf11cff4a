import type { ReactElement } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

interface Props {
  icon?: ReactElement;
  title: string;
  /** Below the title, usually the time. */
  note: string;
  amount: string;
  /** Below the amount, such as a status or the previous value. */
  amountNote?: string;
}

/** Row of a history: title and time, with amounts at the end. */
export const RecordRow = ({ icon, title, note, amount, amountNote }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      {icon}
      <View style={style.lines}>
        <View style={style.line}>
          <Text style={style.title}>{title}</Text>
          <Text style={[style.title, style.end]}>{amount}</Text>
        </View>
        <View style={style.line}>
          <Text style={style.note}>{note}</Text>
          {amountNote !== undefined && <Text style={[style.note, style.end]}>{amountNote}</Text>}
        </View>
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 12,
  },
  lines: { flex: 1, gap: 2 },
  // Long texts wrap below each other.
  line: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 12 },
  end: { marginStart: 'auto', textAlign: 'right' },
  title: {
    ...font.body,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  note: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
