import { navigate } from '@/base/route/navigation';
import { AddressUtils } from '@/onchain/address';
import type { WalletOwner } from '@/onchain/records/traders';
import { useFollows } from './follows';

type NamedOwner = Partial<Pick<WalletOwner, 'name' | 'twitter_name'>>;

/** Public name of a wallet's owner, if any. */
const ownerNameOf = ({ name, twitter_name }: NamedOwner): string | undefined =>
  name || twitter_name || undefined;

/** Displayed name of a wallet: the user's own, the public one, or the address. */
export const useTraderName = () => {
  const { nameOf } = useFollows();
  return (wallet_address: string, owner: NamedOwner): string =>
    nameOf(wallet_address) ?? ownerNameOf(owner) ?? AddressUtils.toDisplayString(wallet_address);
};

type OwnerProfile = NamedOwner & Partial<Pick<WalletOwner, 'avatar'>>;

/** Parameters for the page of any wallet. They include its name and avatar, so that the page can show them at once. */
export const traderPageParams = (wallet_address: string, owner: OwnerProfile) => ({
  wallet_address,
  default_avatar: owner.avatar,
  default_name: ownerNameOf(owner),
});

export const openTrader = (wallet_address: string, owner: OwnerProfile) =>
  navigate('WalletUserMainPage', traderPageParams(wallet_address, owner));
