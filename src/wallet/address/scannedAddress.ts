import { $st } from '@/base/texts/translate';
import { extractAddress } from '@/component/link/extractAddress';
import { toast } from '@/component/toast/toast';

/** EIP-155 chain ids of the networks that use Ethereum addresses. */
const chainIds: Record<string, number> = {
  ETH: 1,
  ERC20: 1,
  OPTIMISM: 10,
  BEP20: 56,
  HECO: 128,
  POLYGON: 137,
  MATIC: 137,
  BASE: 8453,
  ARBITRUM: 42_161,
  AVAX: 43_114,
};
/** Payment link schemes of coins that share an address format. */
const schemes: Record<string, string> = { BTC: 'bitcoin', LTC: 'litecoin', BCH: 'bitcoincash' };

/** Whether a code is for another network: "ethereum:ADDRESS@56" is for BEP20. Most codes don't name one. */
const isForOtherNetwork = (text: string, network: string): boolean => {
  const [target = ''] = text.trim().toLowerCase().split('?');
  const ownChainId = chainIds[network.toUpperCase()];
  if (ownChainId !== undefined) {
    // Codes without an address can also contain an "@", such as those that connect wallets.
    const chainId = /0x[\da-f]+@(\w+)/.exec(target)?.[1];
    return chainId !== undefined && Number(chainId) !== ownChainId;
  }
  const ownScheme = schemes[network.toUpperCase()];
  const [scheme = ''] = target.split(':');
  return ownScheme !== undefined && scheme !== ownScheme && Object.values(schemes).includes(scheme);
};

/**
 * Returns the address in a scanned code, or an empty text if there is none. If the code is for another network, shows a message
 * and also returns an empty text, as coins sent there may be lost. `keepsColon`: the coin's addresses contain a colon, so that
 * the part before it isn't removed.
 */
export const readScannedAddress = (text: string, network = '', keepsColon?: boolean): string => {
  const address = extractAddress(text, keepsColon).trim();
  if (!address || !isForOtherNetwork(text, network)) return address;
  toast($st('qr_scanner_other_network', { network }));
  return '';
};
