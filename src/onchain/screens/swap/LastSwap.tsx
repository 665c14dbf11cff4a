/*
 * Shows one swap from the history by its transaction id and follows it until it is no longer
 * pending. The query repeats while the status is open, and the first final status triggers one
 * refresh of the wallet. A successful swap also gets a share button, which depends on a token
 * being found for the picture.
 */
import { useEffect } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { VButton } from '@/component/button/VButton';
import { useQuery } from '@/network/query/useQuery';
import { type HistoryRecord, isTransactionPending } from '@/onchain/records/ownWallet';
import { refreshWallet } from '@/onchain/refreshWallet';
import { WalletAccountService } from '@/onchain/requests';
import { useTrelmSharePictureHandler } from '@/onchain/share/useTrelmSharePictureHandler';
import { tokenWithProfit } from '@/onchain/swap/swapFacts';
import { WalletHistoryItem } from '@/onchain/views/history/WalletHistoryItem';

/** Milliseconds between updates of a pending swap. */
const pollInterval = 4000;

interface CompletedSwap {
  swap: NonNullable<HistoryRecord['swap']>;
  wallet_address: string;
}

const ShareSwap = ({ swap, wallet_address }: CompletedSwap) => {
  const st = useStr();
  const share = useTrelmSharePictureHandler('swap_success');
  const token = tokenWithProfit(swap);
  // Without a token whose profit can be calculated, there is nothing to share.
  if (!token) return null;
  return (
    <VButton
      text={st('onchain_swap_share', { token: token.symbol })}
      onPress={() => share({ wallet_address, token, isOwn: true })}
    />
  );
};

/** Status of the latest swap. */
export const LastSwap = ({ tx_id }: { tx_id: string }) => {
  const { data } = useQuery({
    ...WalletAccountService.getAssetHistoryDetail({ tx_id }),
    // Before the first response `last` is undefined, which counts as pending, so polling doesn't
    // depend on the first request finding the record.
    refetchInterval: (last) => (!last || isTransactionPending(last.status) ? pollInterval : undefined),
  });
  // Stays false while nothing is loaded, so the effect below doesn't refresh the wallet too early.
  // A swap that has already ended at the first response refreshes it too.
  const hasEnded = data !== undefined && !isTransactionPending(data.status);
  useEffect(() => {
    if (hasEnded) void refreshWallet();
  }, [hasEnded]);
  if (!data) return null;
  const { status, swap, wallet_address } = data;
  return (
    <View style={{ gap: 8 }}>
      <WalletHistoryItem record={data} />
      {status === 'success' && swap && <ShareSwap {...{ swap, wallet_address }} />}
    </View>
  );
};
