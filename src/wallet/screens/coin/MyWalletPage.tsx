/*
 * Shows the wallet in three tabs that all feed the same `BalanceList`. The first tab takes its
 * rows and total from the query of balances by coin, while the others select sections of the
 * shared full balances and add up their totals. Both paths turn their source into the same inputs:
 * content that is absent until known, a failure flag, a retry and a refresh that rejects on
 * failure. Only the selected tab is mounted.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { firstValueFrom } from 'rxjs';
import { SignedInPage } from '@/account/views/SignedInPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { MainGroupTypeEnum } from '@/wallet/balances/balanceRecords';
import { allCoinsOf, useBalancesCoins } from '@/wallet/balances/balancesByCoin';
import { isCoinDisplayRow } from '@/wallet/balances/displayRows';
import {
  RefreshBalancesFull,
  RefreshBalancesFullObservable,
  useBalancesStale,
} from '@/wallet/balances/fullBalance';
import { useBalancesFullSectionList } from '@/wallet/balances/sections';
import { BalanceList } from './BalanceList';
import { BorrowedCoins } from './BorrowedCoins';

/** Coins of all accounts. */
const AllBalance = () => {
  const { data, isError, errorUpdateCount, refetch } = useBalancesCoins(useLocale(), usePageActive());
  // Stays `undefined` until there is data, so the list can tell missing balances from an empty
  // wallet.
  const all = data && allCoinsOf(data);
  return (
    <BalanceList
      content={all && { rows: all.data, total: all.total }}
      // A retry clears the error, but the balances are still missing.
      hasFailed={isError || (!data && errorUpdateCount > 0)}
      onRetry={() => void refetch()}
      onRefresh={async () => {
        // The result of `refetch` carries the error instead of rejecting, so it is thrown again
        // here to let the list notice a failed refresh.
        const { error } = await refetch();
        if (error) throw error;
      }}
      group={MainGroupTypeEnum.spot}
    />
  );
};

/** Coins or investments of some groups, such as the spot account. */
const GroupsBalance = ({ groups }: { groups: readonly [MainGroupTypeEnum, ...MainGroupTypeEnum[]] }) => {
  const locale = useLocale();
  const balances = useBalancesFullSectionList(locale, usePageActive());
  // Built before the early returns, because it calls a hook and hooks must run in the same order
  // on every render.
  const listProps = {
    hasFailed: useBalancesStale(),
    onRetry: RefreshBalancesFull,
    // Resolves with the first emitted value and rejects if the observable fails or completes
    // without one.
    onRefresh: () => firstValueFrom(RefreshBalancesFullObservable(locale)),
    group: groups[0],
  };
  // Without content, `hasFailed` alone tells the list whether the balances are still loading or
  // couldn't be loaded.
  if (!balances) return <BalanceList {...listProps} />;
  // The server has omitted a group. Without it, the total would be too low, so this counts as an error.
  if (!groups.every(balances.isKnown)) return <BalanceList {...listProps} hasFailed />;
  const names: readonly string[] = groups;
  // Sections keep the order of `balances.list`, not the order in `groups`.
  const sections = balances.list.filter(({ key }) => names.includes(key));
  const rows = sections.flatMap(({ data }) => data);
  // A section without a total adds NaN rather than 0, so that an unknown amount isn't passed off
  // as nothing.
  const total = sections.reduce(
    (sum, { total_in_usdt = Number.NaN }) => sum.plus(total_in_usdt),
    new SafeDecimal(0),
  );
  const truncatedGroups = sections.filter(({ has_more }) => has_more);
  // Rows can also be investments, so only those that pass `isCoinDisplayRow` reach
  // `BorrowedCoins`.
  return (
    <BalanceList content={{ rows, total, truncatedGroups }} {...listProps}>
      <BorrowedCoins rows={rows.filter(isCoinDisplayRow)} prices={balances.prices} />
    </BalanceList>
  );
};

const { spot, snarlow, lending, staking, shark_fin, arbitrage } = MainGroupTypeEnum;
/** Titles and contents. The first group of a tab determines its columns. `snarlow` are meme coins. */
const tabs = [
  ['wallet_all', () => <AllBalance />],
  ['word_spot', () => <GroupsBalance groups={[spot, snarlow]} />],
  ['word_earn', () => <GroupsBalance groups={[lending, staking, shark_fin, arbitrage]} />],
] as const;

/** Balances by coin: all accounts, spot, or earn products. */
export default function MyWalletPage() {
  const st = useStr();
  const style = useStyle(styles);
  const [index, setIndex] = useState(0);
  // The `key` remounts the content when the tab changes, so no state of one list carries over to
  // the next. Contents are functions, so elements of unselected tabs aren't even created.
  return (
    <SignedInPage title={st('word_wallet')}>
      <SliderTopBar
        items={tabs.map(([title]) => ({ title: st(title) }))}
        index={index}
        onSelected={setIndex}
        style={style.tabs}
      />
      <View key={index} style={style.list}>
        {tabs[index]?.[1]()}
      </View>
    </SignedInPage>
  );
}

const styles = createStyles(() => ({
  tabs: { marginHorizontal: 16, marginTop: 4 },
  list: { flex: 1 },
}));
