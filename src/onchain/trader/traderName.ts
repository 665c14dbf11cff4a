import { navigate } from '@/base/route/navigation';
import { AddressUtils } from '@/onchain/address';
import type { WalletPerson } from '@/onchain/records/traders';
import { useFollows } from './follows';

type Named = Partial<Pick<WalletPerson, 'name' | 'twitter_name'>>;

/** What somebody calls themselves, if anything. */
const ownNameOf = ({ name, twitter_name }: Named): string | undefined => name || twitter_name || undefined;

/** What the user reads of a wallet: their own name for it, its own one, or its address. */
export const useTraderName = () => {
  const { nameOf } = useFollows();
  return (wallet_address: string, person: Named): string =>
    nameOf(wallet_address) ?? ownNameOf(person) ?? AddressUtils.toDisplayString(wallet_address);
};

type Shown = Named & Partial<Pick<WalletPerson, 'avatar'>>;

const convertDegenFeedToUserProps = ({ maker, maker_info }: { maker: string; maker_info: Shown }) => ({
  wallet_address: maker,
  default_avatar: maker_info.avatar,
  default_name: ownNameOf(maker_info),
});

/** What the page of a wallet is opened with, so that it begins with what is known. */
export const traderProps = (wallet_address: string, person: Shown) =>
  convertDegenFeedToUserProps({ maker: wallet_address, maker_info: person });

/** Opens the page of a wallet. */
export const openTrader = (wallet_address: string, person: Shown) =>
  navigate('WalletUserMainPage', traderProps(wallet_address, person));
