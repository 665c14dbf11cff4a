/*
 * Lays out one entry of a list: a header with the title, then the caller's details. The time is
 * built once as an element and placed by `value`: without one it stands at the end of the header,
 * otherwise the value takes that place.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useDateFormatter } from '@/network/date/DateFormatter';

interface Props {
  title: string;
  /** Milliseconds. Shown as "--" if 0 or `NaN`. */
  time: number;
  /** The result. Moves the time below the title. */
  value?: ReactNode;
  children?: ReactNode;
}

/** A record with its time and details. */
export const RecordCard = ({ title, time, value, children }: Props) => {
  const style = useStyle(styles);
  const { year_second } = useDateFormatter();
  // 0 and `NaN` are both falsy, so the formatter never receives them.
  const date = <Text style={style.date}>{time ? year_second(time) : '--'}</Text>;
  return (
    <View style={style.card}>
      <View style={style.header}>
        <View style={style.texts}>
          <Text style={style.title}>{title}</Text>
          {value !== undefined && date}
        </View>
        {value ?? date}
      </View>
      {children}
    </View>
  );
};

/**
 * `texts` may shrink, so a long title wraps instead of pushing the value out.
 */
const styles = createStyles((t) => ({
  card: { gap: 4, padding: 16, borderBottomWidth: 1, borderColor: t.divider },
  header: { flexDirection: 'row', justifyContent: 'space-between', gap: 16 },
  texts: { flexShrink: 1, gap: 4 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  date: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
