import { AddressUtils } from '@/onchain/address';
import type { WalletPerson } from '@/onchain/records/traders';

/** What others read of a wallet. How the user calls it is nobody else's business. */
export const sharedNameOf = (
  wallet_address: string,
  { name, twitter_name }: Partial<Pick<WalletPerson, 'name' | 'twitter_name'>>,
): string => name || twitter_name || AddressUtils.toDisplayString(wallet_address);
