/*
 * Shows the profile of one wallet: a bar that stays in place, a scrolling header with name and
 * profit card, and a list that depends on the chosen tab. The exported page checks the address
 * from the route before it mounts `UserPage`, which does all the loading. The profile and the
 * lists load independently, so the tabs work even if the profile fails. The header is handed to
 * the list, which scrolls it and reports the offset back, and this decides whether the bar repeats
 * the name. Rows learn whose wallet they belong to through `CTXUserPage`, not through props.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { goBack } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { BackArrow } from '@/component/icon/arrows';
import { StaleNotice } from '@/component/list/StaleNotice';
import { usePagedList } from '@/component/list/usePagedList';
import { SkeletonCard } from '@/component/loading/SkeletonCard';
import { PageTabs } from '@/component/tabs/PageTabs';
import { useQuery } from '@/network/query/useQuery';
import { AddressUtils, readAddress } from '@/onchain/address';
import { useWalletAccountInfo } from '@/onchain/ownWallet';
import type { Holding, WalletActivity } from '@/onchain/records/traders';
import { WalletAccountService } from '@/onchain/requests';
import { type ListKind, WalletList } from '@/onchain/screens/lists/WalletList';
import { useFollows } from '@/onchain/trader/follows';
import { UnknownAddressPage } from '@/onchain/views/UnknownAddressPage';
import { ActivityItem, HoldingItem, RecentItem } from './activityCards';
import { backdrop, nameEnd, UserHeader } from './UserHeader';
import { CTXUserPage } from './userPage';
import { WalletPnLCardView } from './WalletPnLCardView';

/**
 * `as const` keeps the keys as literal types, from which `TabKey` is derived. A new tab also needs
 * an entry in `lists` and in `selectedList`, both of which are indexed by these keys.
 */
const tabs = [
  { key: 'recent', title: 'onchain_trader_recent' },
  { key: 'holdings', title: 'onchain_trader_holdings' },
  { key: 'activity', title: 'onchain_trader_activity' },
] as const;
type TabKey = (typeof tabs)[number]['key'];

/**
 * A wallet has one holding per token, so the token's address identifies the row. This doesn't hold
 * for activities, where the same token can occur many times.
 */
const keyOf = ({ token }: Holding) => token.token_address;
/** Tokens that the wallet has traded within 30 days, including those it has sold. */
const recent: ListKind<Holding> = { keyOf, Row: RecentItem };
const holdings: ListKind<Holding> = { keyOf, Row: HoldingItem };
const activity: ListKind<WalletActivity> = {
  // A swap consists of two activities with the same transaction.
  keyOf: ({ transaction_hash, type, token }) => `${transaction_hash} ${type} ${token.token_address}`,
  Row: ActivityItem,
};

interface Props {
  wallet_address: string;
  /** Shown until the profile is loaded, or if it has none. */
  default_avatar?: string;
  /** Like `default_avatar`. */
  default_name?: string;
}

const UserPage = ({ wallet_address, default_avatar, default_name }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { top } = useSafeAreaInsets();
  const [tab, setTab] = useState<TabKey>('recent');
  const [isNameHidden, setNameHidden] = useState(false);
  // Called with the scroll offset. Most calls set the value that the state already has, and React
  // skips those renders; only crossing `nameEnd` in either direction updates the page.
  const onScrolled = (offset: number) => setNameHidden(offset > nameEnd);
  const { data: wallet, error, refetch } = useQuery(WalletAccountService.getWalletUserInfo(wallet_address));
  // An exact comparison of strings, so both addresses must be spelled in the same case. Until the
  // user's own account is loaded, this is false and the wallet counts as someone else's.
  const isOwn = useWalletAccountInfo().data?.address === wallet_address;
  // Hooks must run in the same order on every render, so all three lists are set up at once and
  // `enabled` lets only the visible one load. It has to come after the spread, so that the
  // request's own options can't override it.
  const lists = {
    recent: usePagedList({
      ...WalletAccountService.getWalletRecentPnlList(wallet_address),
      enabled: tab === 'recent',
    }),
    holdings: usePagedList({
      // Includes tokens that the wallet hasn't traded for 30 days, as it still holds them.
      ...WalletAccountService.getWalletHoldingList(wallet_address, { tx30d: false }),
      enabled: tab === 'holdings',
    }),
    activity: usePagedList({
      ...WalletAccountService.getWalletActivity(wallet_address),
      enabled: tab === 'activity',
    }),
  };
  // The wallet's public name, if any.
  const name = wallet?.name ?? wallet?.twitter_name ?? default_name;
  // Last resort for the title. Before the profile is loaded, it is the shortened address, because
  // nobody can say yet whether the wallet has a name. Afterwards it is a text for the user's own
  // wallet or for a nameless one. For example, a wallet with the public name 'Mira' that the user
  // calls 'Tip' gets the title 'Tip', while `name` stays 'Mira'.
  const nameless = wallet
    ? st(isOwn ? 'onchain_trader_own' : 'onchain_trader_nameless')
    : AddressUtils.toDisplayString(wallet_address);
  // The user's own name for the wallet comes first.
  const title = useFollows().nameOf(wallet_address) ?? name ?? nameless;
  // The error replaces the card only if there is no profile at all: if a later request fails, the
  // profile loaded before stays visible. The placeholder has a fixed height, so that the tabs move
  // little when the card takes its place.
  const header = (
    <View style={style.header}>
      <UserHeader
        wallet_address={wallet_address}
        title={title}
        name={name}
        avatar={wallet?.avatar ?? default_avatar}
        wallet={wallet}
        isOwn={isOwn}
      />
      {!wallet && error ? (
        <StaleNotice error={error} onRetry={() => void refetch()} />
      ) : (
        <View style={style.result}>
          {wallet ? <WalletPnLCardView wallet={wallet} /> : <SkeletonCard height={430} />}
        </View>
      )}
      <PageTabs
        tabs={tabs.map((option) => ({ key: option.key, title: st(option.title) }))}
        shown={tab}
        onShow={setTab}
      />
    </View>
  );
  // The tabs are part of the header, so each list has to receive it; otherwise the user couldn't
  // switch back. The object below creates three elements, but only the one picked by `tab` is
  // rendered.
  const listProps = { header, onScrolled };
  // All tabs render the same component, so that the scroll position stays.
  const selectedList = {
    recent: <WalletList kind={recent} list={lists.recent} {...listProps} />,
    holdings: <WalletList kind={holdings} list={lists.holdings} {...listProps} />,
    activity: <WalletList kind={activity} list={lists.activity} {...listProps} />,
  }[tab];
  return (
    <View style={style.page}>
      <View style={[style.bar, { paddingTop: top }]}>
        <TouchableOpacity isQuick aria-label={st('common_back')} onPress={goBack} style={style.back}>
          <BackArrow size={24} color="#FFFFFF" />
        </TouchableOpacity>
        {isNameHidden && (
          <Text numberOfLines={1} maxFontSizeMultiplier={1.3} style={style.title}>
            {title}
          </Text>
        )}
      </View>
      <CTXUserPage value={{ wallet_address, isOwn }}>{selectedList}</CTXUserPage>
    </View>
  );
};

/** Profile of a wallet, with its profit, tokens and transactions. */
export default function WalletUserMainPage() {
  const { wallet_address, ...defaults } = useParams('WalletUserMainPage') ?? {};
  const st = useStr();
  // The address can come from a link.
  const address = readAddress(wallet_address);
  // Returning here keeps `UserPage` unmounted, and with it its queries, so an invalid address
  // causes no request for a profile.
  if (!address)
    return (
      <UnknownAddressPage title={st('word_wallet')} text={st('onchain_trader_unknown')} drawing="person" />
    );
  // The key makes React build a new page for another address, which resets the tab, the name in
  // the bar and the chosen day of the chart. `defaults` can't replace the checked address, since
  // `wallet_address` was taken out of it above.
  return <UserPage key={address} wallet_address={address} {...defaults} />;
}

/**
 * The end padding of `bar` equals the 48 points of the back button, so the title is centered on
 * the screen and not just in the space beside the button.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  bar: { flexDirection: 'row', alignItems: 'center', paddingEnd: 48, backgroundColor: backdrop },
  title: { flex: 1, fontSize: 16, fontWeight: '600', color: '#FFFFFF', textAlign: 'center' },
  back: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  header: { paddingBottom: 8 },
  result: { paddingHorizontal: 16, paddingBottom: 8 },
}));
