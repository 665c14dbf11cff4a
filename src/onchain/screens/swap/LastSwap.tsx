import { useEffect } from 'react';
import { useQuery } from '@/network/query/useQuery';
import { refreshWallet } from '../../refreshWallet';
import { WalletAccountService } from '../../requests';
import { WalletHistoryItem } from '../../views/WalletHistoryItem';

/** Milliseconds between two looks at a swap that waits for the network. */
const pause = 4000;

/** What has become of the swap that was sent last. */
export const LastSwap = ({ tx_id }: { tx_id: string }) => {
  const { data } = useQuery({
    ...WalletAccountService.getAssetHistoryDetail({ tx_id }),
    pollEvery: (last) => (!last || last.status === 'pending' ? pause : undefined),
  });
  const isMade = data !== undefined && data.status !== 'pending';
  useEffect(() => {
    if (isMade) void refreshWallet();
  }, [isMade]);
  return data ? <WalletHistoryItem record={data} /> : null;
};
