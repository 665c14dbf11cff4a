import { AddressUtils } from '@/onchain/address';
import type { WalletOwner } from '@/onchain/records/traders';

/** Public name of a wallet. `name` is that of its owner. The user's own name for the wallet (`remark`) is never shared. */
export const publicNameOf = (
  wallet_address: string,
  { name, twitter_name }: Partial<Pick<WalletOwner, 'name' | 'twitter_name'>>,
): string => name || twitter_name || AddressUtils.toDisplayString(wallet_address);
