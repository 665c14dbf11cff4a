import { PagedList } from '@/component/list/PagedList';
import { useRedPacketAllRecord } from '@/rewards/redPackets/packets';
import { RedPacketReceiveItem } from './RedPacketReceiveItem';

/** The packets from which the user has received a share. */
export const RedPacketReceiveRecord = () => (
  <PagedList
    list={useRedPacketAllRecord('receive')}
    showsVerticalScrollIndicator={false}
    keyExtractor={({ token }, index) => token || String(index)}
    renderItem={({ item }) => <RedPacketReceiveItem packet={item} showLockDesc />}
  />
);
