/*
 * Shows the 'send' records in a `PagedList`, one `RedPacketSendItem` per packet. Rows are keyed by
 * the packet's code, or by their index if it is empty: the third row then gets '2'.
 */
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { PagedList } from '@/component/list/PagedList';
import { useRedPacketAllRecord } from '@/rewards/redPackets/packets';
import { RedPacketSendItem } from './RedPacketSendItem';

/** The packets that the user has sent. */
export const RedPacketSendRecord = () => {
  const st = useStr();
  return (
    <PagedList
      list={useRedPacketAllRecord('send')}
      showsVerticalScrollIndicator={false}
      keyExtractor={({ token }, index) => token || String(index)}
      renderItem={({ item }) => <RedPacketSendItem packet={item} />}
      emptyState={{
        text: st('future_no_data'),
        buttonText: st('red_packet_send_title'),
        // An empty list offers to create a packet.
        onPress: () => navigate('RedPacketCreation'),
      }}
    />
  );
};
