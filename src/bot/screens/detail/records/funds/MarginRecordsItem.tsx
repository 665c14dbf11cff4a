import { Text } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { RecordCard } from '@/component/row/RecordCard';

interface Props {
  title: string;
  /** Signed, with its coin. */
  value: string;
  /** Milliseconds. */
  date: number;
  /** Shows the amount in the colour of profits. */
  isIncrease?: boolean;
  notes?: readonly string[];
}

/** An amount that was added to a bot or has left it. */
export const MarginRecordsItem = ({ title, value, date, isIncrease, notes }: Props) => {
  const style = useStyle(styles);
  return (
    <RecordCard
      title={title}
      time={date}
      value={<Text style={[style.value, isIncrease && style.increase]}>{value}</Text>}
    >
      {notes?.map((note) => (
        <Text key={note} style={style.note}>
          {note}
        </Text>
      ))}
    </RecordCard>
  );
};

const styles = createStyles((t) => ({
  value: {
    ...font.body,
    fontWeight: '600',
    textAlign: 'right',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  note: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  increase: { color: t.increase },
}));
