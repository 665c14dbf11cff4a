import { FlashList } from '@shopify/flash-list';
import { type ReactNode, useState } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { firstValueFrom } from 'rxjs';
import { SignedInPage } from '@/account/views/SignedInPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { useHiddenSmallBalances } from '@/base/currency/hiddenAmounts';
import { formatValue } from '@/base/currency/shownValue';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { pullToRefresh } from '@/component/list/RefreshControl';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import { toastError } from '@/component/toast/toast';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { MainGroupTypeEnum } from '@/wallet/balances/balanceRecords';
import { allCoinsOf, useBalancesCoins } from '@/wallet/balances/balancesByCoin';
import { balanceValueOf, type DisplayRow, isCoinDisplayRow } from '@/wallet/balances/displayRows';
import {
  RefreshBalancesFull,
  RefreshBalancesFullObservable,
  useBalancesFull,
  useBalancesStale,
} from '@/wallet/balances/fullBalance';
import { type BalanceSection, useBalancesFullSectionList } from '@/wallet/balances/sections';
import { smallBalances } from '@/wallet/conversion/smallBalances';
import { AccountMainHeader } from '@/wallet/screens/assets/AccountMainHeader';
import { BalancesLoadingOrError } from '@/wallet/screens/assets/BalancesLoadingOrError';
import { ColumnTitles } from '@/wallet/screens/assets/ColumnTitles';
import { HoldingRow } from '@/wallet/screens/assets/HoldingRow';
import { keyOfRow, rowsInOrder } from '@/wallet/screens/assets/holdings';
import { MoreRowsButton } from '@/wallet/screens/assets/MoreRowsButton';
import { SmallBalanceSwapButton } from '@/wallet/screens/assets/SmallBalanceSwapButton';
import { showDepositSheet } from '@/wallet/views/walletSheets';
import { rateOf, useAmountFormatters, useSyncCurrency } from '@/wallet/worth/accountCurrency';
import { sharesOf } from '@/wallet/worth/coinShares';
import { BorrowedCoins } from './BorrowedCoins';
import { CoinListHeader } from './CoinListHeader';
import { CoinRing } from './CoinRing';

interface TabContent {
  rows: DisplayRow[];
  /** Value in USDT, displayed as if it were in US dollars. */
  total?: Numeric;
  /** Groups of which the balances contain only a part. */
  truncatedGroups?: BalanceSection[];
}

interface ListProps {
  /** `undefined` while loading. */
  content?: TabContent;
  /** The last request has failed. */
  hasFailed: boolean;
  onRetry: () => void;
  /** Called when the user pulls down the list. Errors are shown as a toast. */
  onRefresh: () => Promise<unknown>;
  /**
   * Determines the columns of the rows: coins or investments. Pass `spot` for all lists of coins, also those of several accounts.
   * They get options to hide and convert small balances.
   */
  group: MainGroupTypeEnum;
  /** Shown below the rows. */
  children?: ReactNode;
}

/** Whether a balance is worth less than a dollar. Coins without a price aren't small. */
const isSmall = (row: DisplayRow) => {
  const value = isCoinDisplayRow(row) ? balanceValueOf(row) : undefined;
  return value !== undefined && Math.abs(Number(value)) < 1;
};

/** Value, chart and rows of a tab. */
const BalanceList = ({ content, hasFailed, onRetry, onRefresh, group, children }: ListProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { valueText, hide } = useAmountFormatters();
  const { syncCurrency } = useSyncCurrency();
  const locale = useLocale();
  const isActive = usePageActive();
  const snapshot = useBalancesFull(locale, isActive);
  // The rate of bitcoin comes from its price, so the other exchange rates aren't needed.
  const bitcoin = { currency: 'BTC', exchangeRate: rateOf('BTC', {}, snapshot?.prices) };
  const { bottom } = useSafeAreaInsets();
  const [isRefreshing, setRefreshing] = useState(false);
  const { refreshControl, refreshButton } = pullToRefresh({
    isRefreshing,
    onRefresh: () => {
      setRefreshing(true);
      void onRefresh()
        .catch(toastError)
        .finally(() => setRefreshing(false));
    },
  });
  const rows = rowsInOrder(content?.rows ?? []);
  const shares = sharesOf(rows.filter(isCoinDisplayRow), content?.total);
  const isCoinList = group === MainGroupTypeEnum.spot;
  const { data: convertible = [] } = useQuery({ ...smallBalances('USDT'), enabled: isCoinList && isActive });
  const areSmallHidden = useHiddenSmallBalances() && isCoinList;
  return (
    <FlashList
      data={areSmallHidden ? rows.filter((row) => !isSmall(row)) : rows}
      keyExtractor={keyOfRow}
      renderItem={({ item }) => <HoldingRow group={group} row={item} />}
      contentContainerStyle={{ paddingBottom: bottom + 24 }}
      refreshControl={refreshControl}
      ListHeaderComponent={
        <>
          {refreshButton}
          {content && hasFailed && <HorizontalTips text={st('assets_stale')} style={style.notice} />}
          <ShrinkingText style={style.total}>{valueText(content?.total)}</ShrinkingText>
          {syncCurrency !== 'BTC' && (
            <Text style={style.equal}>{`≈ ${hide(formatValue(content?.total, bitcoin, locale))}`}</Text>
          )}
          {/* Also shown while loading, so that nothing moves when the rows appear. */}
          {(!content || rows.length > 0) && <AccountMainHeader />}
          {shares.length > 1 && <CoinRing shares={shares} />}
          {isCoinList && rows.length > 0 && <CoinListHeader />}
          {rows.length > 0 && <ColumnTitles group={group} />}
        </>
      }
      ListEmptyComponent={
        content ? (
          <EmptyComponent
            drawing="coins"
            text={st(rows.length ? 'wallet_only_small' : 'future_no_data')}
            buttonText={st('deposit_sheet_title')}
            onPress={rows.length ? undefined : () => showDepositSheet('wallet')}
            style={style.empty}
          />
        ) : (
          <BalancesLoadingOrError hasFailed={hasFailed} onRetry={onRetry} />
        )
      }
      ListFooterComponent={
        <>
          {content?.truncatedGroups?.map((section) => (
            <MoreRowsButton key={section.key} section={section} style={style.convert} />
          ))}
          {isCoinList && convertible.length > 0 && <SmallBalanceSwapButton style={style.convert} />}
          {children}
        </>
      }
    />
  );
};

const AllBalance = () => {
  const { data, isError, errorUpdateCount, refetch } = useBalancesCoins(useLocale(), usePageActive());
  const all = data && allCoinsOf(data);
  return (
    <BalanceList
      content={all && { rows: all.data, total: all.total }}
      // A retry clears the error, but the balances are still missing.
      hasFailed={isError || (!data && errorUpdateCount > 0)}
      onRetry={() => void refetch()}
      onRefresh={async () => {
        const { error } = await refetch();
        if (error) throw error;
      }}
      group={MainGroupTypeEnum.spot}
    />
  );
};

const GroupsBalance = ({ groups }: { groups: readonly [MainGroupTypeEnum, ...MainGroupTypeEnum[]] }) => {
  const locale = useLocale();
  const balances = useBalancesFullSectionList(locale, usePageActive());
  const state = {
    hasFailed: useBalancesStale(),
    onRetry: RefreshBalancesFull,
    onRefresh: () => firstValueFrom(RefreshBalancesFullObservable(locale)),
    group: groups[0],
  };
  if (!balances) return <BalanceList {...state} />;
  // The server has omitted a group. Without it, the total would be too low, so this counts as an error.
  if (!groups.every(balances.isKnown)) return <BalanceList {...state} hasFailed />;
  const names: readonly string[] = groups;
  const sections = balances.list.filter(({ key }) => names.includes(key));
  const rows = sections.flatMap(({ data }) => data);
  const total = sections.reduce(
    (sum, { total_in_usdt = Number.NaN }) => sum.plus(total_in_usdt),
    new SafeDecimal(0),
  );
  const truncatedGroups = sections.filter(({ has_more }) => has_more);
  return (
    <BalanceList content={{ rows, total, truncatedGroups }} {...state}>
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

const styles = createStyles((t) => ({
  tabs: { marginHorizontal: 16, marginTop: 4 },
  list: { flex: 1 },
  total: {
    paddingHorizontal: 16,
    paddingTop: 20,
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  equal: {
    paddingHorizontal: 16,
    ...font.label,
    color: t.secondary,
    fontVariant: ['tabular-nums'],
  },
  convert: { marginHorizontal: 16, marginTop: 8 },
  empty: { paddingTop: 48, paddingHorizontal: 24 },
  notice: { marginHorizontal: 16, marginTop: 12 },
}));
