import { navigate } from '@/base/route/navigation';
import { copyText } from '@/component/toast/copyText';
import type { WalletCoin } from '@/wallet/terms';
import { getBlockExplorerUrl } from './blockExplorers';

/** Shows a transaction on its chain, or copies its id where the chain has no public page. */
export const lookupTxIdWithCoin = (
  coin: Pick<WalletCoin, 'coinName' | 'protocol'> | undefined,
  txId: string,
) => {
  const url = coin && getBlockExplorerUrl({ coinName: coin.coinName, protocol: coin.protocol, txId });
  if (url) navigate('webview', { url });
  else copyText(txId);
};
