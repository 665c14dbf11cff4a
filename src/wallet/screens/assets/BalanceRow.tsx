import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VolatileText } from '@/component/text/VolatileText';
import type { Numeric } from '@/network/number/SafeDecimal';

interface RowProps {
  icon: ReactNode;
  name: string;
  amount: string;
  value: string;
  /** Profit or loss, as text and as a number for its color. `null` if the group has none, `undefined` if unknown. */
  change?: { text: string; value: Numeric } | null;
  /** Explains frozen parts of the balance. */
  notes?: readonly string[];
  onPress: () => void;
}

/** Row of the assets lists: name and value, with amount and change below. */
export const BalanceRow = ({ icon, name, amount, value, change, notes, onPress }: RowProps) => {
  const style = useStyle(styles);
  return (
    <TouchableOpacity onPress={onPress} style={style.row}>
      {icon}
      <View style={style.lines}>
        <View style={style.line}>
          <Text numberOfLines={2} style={[style.name, style.start]}>
            {name}
          </Text>
          <Text style={style.name}>{value}</Text>
        </View>
        <View style={style.line}>
          <Text style={[style.small, style.start]}>{amount}</Text>
          {change && Number(change.value) ? (
            <VolatileText value={Number(change.value)} style={style.change}>
              {change.text}
            </VolatileText>
          ) : (
            <Text style={style.small}>{change === null ? '' : (change?.text ?? '--')}</Text>
          )}
        </View>
        {notes?.map((note) => (
          <Text key={note} style={style.small}>
            {note}
          </Text>
        ))}
      </View>
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  lines: { flex: 1, gap: 2 },
  // Each line has its own column widths, so that a long value doesn't shorten the amount below it.
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: 8 },
  start: { flexShrink: 1 },
  name: {
    ...font.large,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  change: { ...font.label, flexShrink: 0, fontVariant: ['tabular-nums'] },
  small: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
