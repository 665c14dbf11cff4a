/*
 * Puts together what scrolls above the list of balances: the total, the main actions, the account
 * tabs with their tools, and notices. The search text, the refresh button and the balances come
 * from the parent, whereas the selected tab is shared through `useAccountTab`, so a tap on a tab
 * also changes the rows that the parent lists. While a search is open, the header shrinks to the
 * search field and the notice about old balances.
 */
import ChartPie from 'lucide-react-native/icons/chart-pie';
import Search from 'lucide-react-native/icons/search';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SearchField } from '@/component/form/SearchField';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { NewTabBarItem } from '@/component/tabs/NewTabBarItem';
import { resetAccountTab, switchAccountTab, useAccountTab } from '@/wallet/balances/accountTab';
import type { BalanceSectionList } from '@/wallet/balances/sections';
import { MoveNotice } from '@/wallet/screens/moveToUS/MoveNotice';
import { AccountAssets } from './AccountAssets';
import { AccountMainHeader } from './AccountMainHeader';
import { ChainWalletEntry } from './ChainWalletEntry';
import { FuturesSection } from './FuturesSection';

/** Tabs for all accounts, or the futures account alone. `onSelect` passes `tabKey`, which `switchAccountTab` stores. */
const AccountTabs = () => {
  const st = useStr();
  const style = useStyle(styles);
  // Without a stored tab, all accounts are selected. This is why the first tab resets the value
  // instead of storing its own key "all".
  const tab = useAccountTab();
  return (
    <View role="tablist" style={style.tabs}>
      <NewTabBarItem tabKey="all" title={st('assets_all')} selected={!tab} onSelect={resetAccountTab} />
      <NewTabBarItem
        tabKey="futures"
        title={st('word_futures')}
        selected={tab === 'futures'}
        onSelect={switchAccountTab}
      />
    </View>
  );
};

interface Props {
  /**
   * Missing until balances have loaded. The total and the prices are then passed on as
   * `undefined`, and the notice stays away even if a request has failed.
   */
  balances?: BalanceSectionList;
  /** The last request has failed, so the balances may be old. */
  isStale: boolean;
  /**
   * Made by the parent together with its pull-to-refresh control, so both share one refreshing
   * state.
   */
  refreshButton: ReactNode;
  /** `undefined` while the search is closed. */
  search?: string;
  /** Called with "" to open the search, and with `undefined` to close it. */
  onSearch: (word?: string) => void;
}

/** Header of the assets list. During a search, only the search field. */
export const AssetsHeader = ({ balances, isStale, refreshButton, search, onSearch }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // Read before the early return for the search, since hooks must run in the same order in each
  // rendering.
  const isFutures = useAccountTab() === 'futures';
  // `circuitBreakerTag` names the accounts that the server couldn't load in time.
  const notice = balances && (isStale || balances.circuitBreakerTag.length > 0) && (
    <HorizontalTips text={st('assets_stale')} style={style.notice} />
  );
  // Compares with `undefined` because "" is an open search before its first letter. A check for a
  // truthy value would keep the field from ever opening, as the search button passes "".
  if (search !== undefined)
    return (
      <View style={style.search}>
        <SearchField
          hint={st('assets_search')}
          text={search}
          onChange={onSearch}
          onCancel={() => onSearch(undefined)}
        />
        {notice}
      </View>
    );
  return (
    <>
      <AccountAssets total={balances?.total} prices={balances?.prices} />
      <View style={style.sheet}>
        <AccountMainHeader />
        <ChainWalletEntry />
        <View style={style.tools}>
          <AccountTabs />
          {refreshButton}
          <TouchableOpacity
            aria-label={st('wallet_spread')}
            onPress={() => navigate('MyWalletPage')}
            style={style.tool}
          >
            <ChartPie size={18} color={secondary} />
          </TouchableOpacity>
          <TouchableOpacity aria-label={st('assets_search')} onPress={() => onSearch('')} style={style.tool}>
            <Search size={18} color={secondary} />
          </TouchableOpacity>
        </View>
        <MoveNotice style={style.notice} />
        {notice}
        {isFutures && <FuturesSection total={balances?.futuresAccount?.total_in_usdt} />}
      </View>
    </>
  );
};

/**
 * The sheet moves up by 12, the same as its corner radius, so that the section above it shows
 * behind the rounded corners.
 */
const styles = createStyles((t) => ({
  sheet: {
    marginTop: -12,
    borderTopLeftRadius: 12,
    borderTopRightRadius: 12,
    backgroundColor: t.bg,
  },
  search: { paddingTop: 4, backgroundColor: t.bg },
  tools: { flexDirection: 'row', alignItems: 'center', paddingStart: 16, paddingEnd: 4 },
  tabs: { flex: 1, flexDirection: 'row', gap: 8 },
  tool: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  notice: { marginHorizontal: 16, marginTop: 8 },
}));
