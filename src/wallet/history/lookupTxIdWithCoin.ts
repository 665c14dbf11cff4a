import { navigate } from '@/base/route/navigation';
import { copyText } from '@/component/toast/copyText';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { getBlockExplorerUrl } from './blockExplorers';

/** Opens a transaction in the block explorer, or copies its id if the chain has none. */
export const lookupTxIdWithCoin = (
  coin: Pick<ChainCoin, 'coinName' | 'protocol'> | undefined,
  txId: string,
) => {
  const url = coin && getBlockExplorerUrl({ coinName: coin.coinName, protocol: coin.protocol, txId });
  if (url) navigate('webview', { url });
  else copyText(txId);
};
