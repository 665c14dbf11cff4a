import Gift from 'lucide-react-native/icons/gift';
import { useTranslators } from '@/base/texts/numbers';
import { useTheme } from '@/base/theme/styles';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useRedPacketHistory } from '../../history/otherRecords';
import { RecordList, RecordRow } from './RecordList';

/** Red packets that the user has sent and received. */
export const RedPacketHistory = () => {
  const { $st, $num } = useTranslators();
  const { year_minute } = useDateFormatter();
  const { accent } = useTheme();
  return (
    <RecordList
      pages={useRedPacketHistory()}
      keyOf={({ id }) => id}
      draw={({ isSent, coin, amount, time }) => (
        <RecordRow
          icon={<Gift size={20} color={accent} />}
          title={$st(isSent ? 'red_packet_sent' : 'red_packet_received')}
          note={year_minute(time)}
          amount={`${isSent ? '-' : '+'}${$num(amount, { coin })}`}
        />
      )}
    />
  );
};
