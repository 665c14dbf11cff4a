import { Text } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { RecordCard } from '@/component/list/RecordCard';

interface Props {
  title: string;
  /** With its sign and its coin. */
  value: string;
  /** Milliseconds. */
  date: number;
  isIncrease: boolean;
}

/** Money that has come into a bot, or left it. */
export const MarginRecordsItem = ({ title, value, date, isIncrease }: Props) => {
  const style = useStyle(styles);
  return (
    <RecordCard
      title={title}
      time={date}
      value={<Text style={[style.value, isIncrease && style.increase]}>{value}</Text>}
    />
  );
};

const styles = createStyles((t) => ({
  value: {
    fontSize: 14,
    lineHeight: 20,
    fontWeight: '600',
    textAlign: 'right',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  increase: { color: t.increase },
}));
