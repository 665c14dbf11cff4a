/*
 * Lays out the icon, amount and notes of a record as one touchable area, with the children next to
 * it. Since the children are outside of that area, a tap on them doesn't call `onPress`, and they
 * can have an action of their own.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';

interface Props {
  coin: string | undefined;
  amount: string;
  /** Below the amount. Empty texts are omitted. */
  notes: readonly (string | undefined)[];
  onPress: () => void;
  /** Status at the end of the line. */
  children: ReactNode;
}

/** First line of a deposit or withdrawal. A tap on it opens the details. */
export const RecordSummary = ({ coin, amount, notes, onPress, children }: Props) => {
  // The notes are filtered before they are joined, so that no separator is left over: "Card",
  // undefined and "10:30" become "Card · 10:30".
  const style = useStyle(styles);
  return (
    <View style={style.line}>
      <TouchableOpacity onPress={onPress} style={style.record}>
        <IconCoinMarket target={coin} size={32} />
        <View style={style.texts}>
          <Text style={style.amount}>{amount}</Text>
          <Text style={style.note}>{notes.filter(Boolean).join(' · ')}</Text>
        </View>
      </TouchableOpacity>
      {children}
    </View>
  );
};

const styles = createStyles((t) => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  record: { flex: 1, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 2 },
  amount: { ...font.large, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  note: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
