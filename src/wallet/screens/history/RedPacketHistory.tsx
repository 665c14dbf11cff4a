/*
 * Lists the user's red packets page by page, each as a `RecordRow` that opens the details of the
 * packet by its `token`. `isOwn` decides which fields count: the total and the creation time of a
 * sent packet, or the share and its time of a received one. A packet without a token can't be
 * opened, and takes its position in the list as key.
 */
import Gift from 'lucide-react-native/icons/gift';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PagedList } from '@/component/list/PagedList';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useRedPacketAllRecord } from '@/rewards/redPackets/packets';
import { RecordRow } from './RecordRow';

/** Red packets sent and received by the user. `ownAmount` and `ownTime` belong to the share that the user has received. */
export const RedPacketHistory = () => {
  // The note on returned coins needs an amount above 0. A missing one becomes NaN in `Number`,
  // which fails the comparison too.
  const st = useStr();
  // Sent packets count as spending: a total of 10 is negated to -10, while a received share of 2
  // is shown as +2 because the sign is always written.
  const num = useNum();
  const { year_minute } = useDateFormatter();
  const { accent } = useTheme();
  return (
    <PagedList
      list={useRedPacketAllRecord()}
      keyExtractor={({ token }, index) => token || String(index)}
      renderItem={({ item: { token, isOwn, coin, ...packet } }) => (
        <TouchableOpacity
          disabled={!token}
          onPress={() => navigate('RedPacketDetail', { redPacketToken: token })}
        >
          <RecordRow
            icon={<Gift size={20} color={accent} />}
            title={st(isOwn ? 'red_packet_sent' : 'red_packet_received')}
            note={year_minute(isOwn ? packet.createTime : packet.ownTime)}
            amount={num(isOwn ? new SafeDecimal(packet.totalAmount).negated() : packet.ownAmount, {
              coin,
              sign: 'always',
            })}
            amountNote={
              isOwn && Number(packet.returnedAmount) > 0
                ? st('red_packet_back', { amount: num(packet.returnedAmount, { coin }) })
                : undefined
            }
          />
        </TouchableOpacity>
      )}
    />
  );
};
