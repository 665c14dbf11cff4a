/*
 * Shows the 'receive' records in a `PagedList`, one `RedPacketReceiveItem` per packet. Whether
 * withdrawing needs an identity check is asked once for the whole list, then handed to the rows.
 */
import { PagedList } from '@/component/list/PagedList';
import { useRedPacketAllRecord } from '@/rewards/redPackets/packets';
import { useDepositKycIntercept } from '@/wallet/views/useDepositKycIntercept';
import { RedPacketReceiveItem } from './RedPacketReceiveItem';

/** The packets from which the user has received a share. */
export const RedPacketReceiveRecord = () => {
  // Also passed as `extraData`, since the rows depend on it although it isn't part of the list's
  // data.
  const isIdentityRequired = useDepositKycIntercept('withdraw');
  return (
    <PagedList
      list={useRedPacketAllRecord('receive')}
      extraData={isIdentityRequired}
      showsVerticalScrollIndicator={false}
      keyExtractor={({ token }, index) => token || String(index)}
      renderItem={({ item }) => <RedPacketReceiveItem packet={item} showLockDesc={isIdentityRequired} />}
    />
  );
};
