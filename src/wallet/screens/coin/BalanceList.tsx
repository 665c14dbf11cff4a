import { FlashList } from '@shopify/flash-list';
import { type ReactNode, useState } from 'react';
import { Text } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { usePageActive } from '@/base/activity/usePageActive';
import { useHiddenSmallBalances } from '@/base/currency/hiddenAmounts';
import { formatValue } from '@/base/currency/shownValue';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { pullToRefresh } from '@/component/list/RefreshControl';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import { toastError } from '@/component/toast/toast';
import type { Numeric } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { MainGroupTypeEnum } from '@/wallet/balances/balanceRecords';
import { balanceValueOf, type DisplayRow, isCoinDisplayRow } from '@/wallet/balances/displayRows';
import { useBalancesFull } from '@/wallet/balances/fullBalance';
import type { BalanceSection } from '@/wallet/balances/sections';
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
   * Determines the columns of the rows: `spot` for all lists of coins, also those of several accounts, or else a group of
   * investments. Lists of coins have options to hide and to convert small balances.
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

/** A list of the user's balances, with their total value and a chart above: the content of a tab of "My wallet". */
export const BalanceList = ({ content, hasFailed, onRetry, onRefresh, group, children }: ListProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { valueText, hide } = useAmountFormatters();
  const { syncCurrency } = useSyncCurrency();
  const locale = useLocale();
  const isActive = usePageActive();
  const snapshot = useBalancesFull(locale, isActive);
  // The total is also shown in bitcoin. `rateOf` calculates that rate from the price of bitcoin, and not from exchange rates.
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
            // If there are `rows`, the user has only small balances, which are hidden. The button for deposits is then left out.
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

const styles = createStyles((t) => ({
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
