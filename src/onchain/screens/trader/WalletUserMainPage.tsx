import { useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { goBack } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { BackArrow } from '@/component/icon/arrows';
import { GhostCard } from '@/component/view/GhostCard';
import { usePagedList } from '@/component/list/usePagedList';
import { StaleNotice } from '@/component/list/StaleNotice';
import { PageTabs } from '@/component/tabs/PageTabs';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { PageHeader } from '@/component/view/PageHeader';
import { useQuery } from '@/network/query/useQuery';
import { readAddress } from '../../address';
import { backToDiscover } from '../../backTo';
import { useWalletAccountInfo } from '../../ownWallet';
import { WalletAccountService } from '../../requests';
import type { Holding, WalletActivity } from '../../terms';
import { type ListKind, WalletList } from '../lists/WalletList';
import { ActivityItem, HoldingItem, RecentItem } from './DeedCard';
import { backdrop, UserHeader } from './UserHeader';
import { CTXUserPage } from './userPage';
import { WalletPnLCardView } from './WalletPnLCardView';

const tabs = [
  { key: 'recent', title: 'onchain_trader_recent' },
  { key: 'holdings', title: 'onchain_trader_holdings' },
  { key: 'activity', title: 'onchain_trader_activity' },
] as const;
type TabKey = (typeof tabs)[number]['key'];

const keyOf = ({ token }: Holding) => token.token_address;
const recent: ListKind<Holding> = { keyOf, Row: RecentItem, none: 'onchain_trader_recent_none' };
const holdings: ListKind<Holding> = { keyOf, Row: HoldingItem, none: 'onchain_trader_holdings_none' };
const activity: ListKind<WalletActivity> = {
  // One swap is two of them.
  keyOf: ({ transaction_hash, type, token }) => `${transaction_hash} ${type} ${token.token_address}`,
  Row: ActivityItem,
  none: 'onchain_trader_activity_none',
};

interface Props {
  wallet_address: string;
  default_avatar?: string;
  default_name?: string;
}

const UserPage = ({ wallet_address, default_avatar, default_name }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const [tab, setTab] = useState<TabKey>('recent');
  const { data: wallet, error, refetch } = useQuery(WalletAccountService.getWalletUserInfo(wallet_address));
  const isOwn = useWalletAccountInfo().data?.address === wallet_address;
  const lists = {
    recent: usePagedList({
      ...WalletAccountService.getWalletRecentPnlList(wallet_address),
      enabled: tab === 'recent',
    }),
    holdings: usePagedList({
      ...WalletAccountService.getWalletHoldingList(wallet_address),
      enabled: tab === 'holdings',
    }),
    activity: usePagedList({
      ...WalletAccountService.getWalletActivity(wallet_address),
      enabled: tab === 'activity',
    }),
  };
  const known = wallet ?? { name: default_name, avatar: default_avatar };
  const header = (
    <View style={style.header}>
      <UserHeader
        wallet_address={wallet_address}
        name={known.name ?? wallet?.twitter_name}
        avatar={known.avatar}
        wallet={wallet}
        isOwn={isOwn}
      />
      {!wallet && error ? (
        <StaleNotice onRetry={() => void refetch()} />
      ) : (
        <View style={style.result}>
          {wallet ? <WalletPnLCardView wallet={wallet} /> : <GhostCard height={430} />}
        </View>
      )}
      <PageTabs
        tabs={tabs.map(({ key, title }) => ({ key, title: st(title) }))}
        shown={tab}
        onShow={setTab}
      />
    </View>
  );
  // One list, whatever it shows: who changes the tab stays where they are.
  const shown = {
    recent: <WalletList kind={recent} list={lists.recent} header={header} />,
    holdings: <WalletList kind={holdings} list={lists.holdings} header={header} />,
    activity: <WalletList kind={activity} list={lists.activity} header={header} />,
  }[tab];
  return <CTXUserPage value={{ wallet_address, isOwn }}>{shown}</CTXUserPage>;
};

/** Somebody's wallet on the chain: who it is, how well it trades, and what it has. */
export default function WalletUserMainPage() {
  const { wallet_address, ...defaults } = useParams('WalletUserMainPage') ?? {};
  const st = useStr();
  const style = useStyle(styles);
  const { top } = useSafeAreaInsets();
  // Links come from anybody.
  const address = readAddress(wallet_address);
  if (!address)
    return (
      <View style={style.page}>
        <PageHeader title={st('onchain_trader')} />
        <EmptyComponent
          drawing="person"
          text={st('onchain_trader_unknown')}
          buttonText={st('onchain_tab_discover')}
          onPress={backToDiscover}
          style={{ paddingTop: 96 }}
        />
      </View>
    );
  return (
    <View style={style.page}>
      <View style={[style.bar, { paddingTop: top }]}>
        <TouchableOpacity isQuick aria-label={st('common_back')} onPress={goBack} style={style.back}>
          <BackArrow size={24} color="#FFFFFF" />
        </TouchableOpacity>
      </View>
      <UserPage key={address} wallet_address={address} {...defaults} />
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  bar: { backgroundColor: backdrop },
  back: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  header: { paddingBottom: 8 },
  result: { paddingHorizontal: 16, paddingBottom: 8 },
}));
