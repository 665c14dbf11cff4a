import { PagedList } from '@/component/list/PagedList';
import { useRedPacketAllRecord } from '@/rewards/redPackets/packets';
import { RedPacketReceiveItem } from './RedPacketReceiveItem';

/** The packets of which the user has a share. */
export const RedPacketReceiveRecord = () => (
  <PagedList
    list={useRedPacketAllRecord('receive')}
    showsVerticalScrollIndicator={false}
    keyExtractor={({ token }, place) => token || String(place)}
    renderItem={({ item }) => <RedPacketReceiveItem packet={item} showLockDesc />}
  />
);
