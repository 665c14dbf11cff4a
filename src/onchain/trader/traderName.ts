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

/** Parameters for the page of a wallet. Takes them in the format of a trade in a feed, whose trader is its `maker`. */
const convertDegenFeedToUserProps = ({ maker, maker_info }: { maker: string; maker_info: OwnerProfile }) => ({
  wallet_address: maker,
  default_avatar: maker_info.avatar,
  default_name: ownerNameOf(maker_info),
});

/** Parameters for the page of any wallet. They include its name and avatar, so that the page can show them at once. */
export const traderPageParams = (wallet_address: string, owner: OwnerProfile) =>
  convertDegenFeedToUserProps({ maker: wallet_address, maker_info: owner });

export const openTrader = (wallet_address: string, owner: OwnerProfile) =>
  navigate('WalletUserMainPage', traderPageParams(wallet_address, owner));
