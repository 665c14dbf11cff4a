import { ScrollView, Text, View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useValueText } from '@/base/currency/shownValue';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { InlineLoadError } from '@/component/loading/InlineLoadError';
import { SkeletonCard } from '@/component/loading/SkeletonCard';
import { type CoinAmount, useFSCoinsTotalUSDT, useHasNoMarket } from '@/earn/overview/coinTotals';
import { useStructuredWallet } from '@/earn/overview/dualWallet';
import { useFSPropertyData, useFSTotalInvestProfitAndTickers } from '@/earn/overview/property';
import { useEarnValue } from '@/earn/overview/useEarnValue';
import { StructuredOverviewBarGraph } from '@/earn/screens/dual/orders/StructuredOverviewBarGraph';
import { useHideBalance } from '@/earn/views/useHideBalance';
import { useBalancesStale } from '@/wallet/balances/fullBalance';
import { ArbitrageBots } from './ArbitrageBots';
import { ArbitrageHistoryProfit } from './ArbitrageHistoryProfit';
import { KindRow, type KindRowProps } from './KindRow';
import { RunningArbitrageBot } from './RunningArbitrageBot';

/** Explains what a profit contains, and which coins are missing in it for lack of a price. */
const useNote = () => {
  const st = useStr();
  const isUntraded = useHasNoMarket();
  return (profits: readonly CoinAmount[], explanation: string) => {
    const coins = new Set(profits.map(({ coin }) => coin));
    const unpricedCoins = [...coins].filter(isUntraded).join(', ');
    if (!unpricedCoins) return explanation;
    return `${explanation}\n${st('earn_overview_unpriced', { coins: unpricedCoins })}`;
  };
};

/** Total profit of dual investments, at current prices. `StructuredOverviewBarGraph` shows it by coin and day. */
const useDualProfit = () => {
  const st = useStr();
  const { data: profits } = useStructuredWallet();
  const total = useFSCoinsTotalUSDT(profits ?? []);
  const noteOf = useNote();
  // Undefined while loading, and for users without dual investments.
  return profits?.length ? { note: noteOf(profits, st('earn_overview_dual')), profit: total } : undefined;
};

const Overview = () => {
  const st = useStr();
  const style = useStyle(styles);
  const valueText = useValueText();
  // The user's investments and profits.
  const propertyQuery = useFSPropertyData();
  const { data: property, error } = propertyQuery;
  const hasArbitrageBots = Boolean(property?.arbitrage_orders?.length);
  const dualProfit = useDualProfit();
  const totals = useFSTotalInvestProfitAndTickers(property);
  const { isHidden, toggleHidden, hideBalanceIconSource: Eye, HIDDEN_TEXT } = useHideBalance();
  const earnValue = useEarnValue();
  const noteOf = useNote();
  // Until the rows are loaded, the content below them is hidden, as it would move when they appear. After a failed request for the
  // balances, the rows may never load, so nothing waits for them.
  const hasBalanceRequestFailed = useBalancesStale();
  const areRowsLoading = earnValue.isLoading && !hasBalanceRequestFailed;
  /** Profits by title of the product kind, as in `earnValue.kinds`. Kinds without an entry show no profit. */
  const profitByKind: Partial<Record<PlainMessageId, Pick<KindRowProps, 'note' | 'profit' | 'unclaimed'>>> = {
    bot_kind_deposit: {
      // Flexible savings, which the field names call "lending": `lendingAccrueProfit` is all interest so far, and
      // `lendingCurProfit` its part that the user hasn't claimed. The text `earn_overview_dual` fits here, too: "Interest so far".
      note: noteOf(totals?.lendingAccrueProfit ?? [], st('earn_overview_dual')),
      profit: totals?.lendingAccrueProfitSum,
      unclaimed: totals?.lendingCurProfitSum,
    },
    bot_kind_dual: dualProfit,
    bot_kind_staking: { note: st('earn_overview_staking'), profit: totals?.stakingProfitSum },
  };
  return (
    <ScrollView contentContainerStyle={style.page}>
      <TouchableOpacity onPress={toggleHidden} style={style.head}>
        <View style={style.caption}>
          <Text style={style.text}>{st('earn_overview_all')}</Text>
          <Eye size={16} color={style.text.color} />
        </View>
        <Text style={style.total}>{isHidden ? HIDDEN_TEXT : valueText(earnValue.total)}</Text>
      </TouchableOpacity>
      {areRowsLoading && <SkeletonCard height={288} />}
      {!areRowsLoading && earnValue.retryLoading && <InlineLoadError onRetry={earnValue.retryLoading} />}
      {!areRowsLoading && earnValue.kinds && (
        <View>
          {earnValue.kinds.map(({ name, value }) => (
            <KindRow key={name} title={st(name)} invested={value} {...profitByKind[name]} />
          ))}
        </View>
      )}
      {!isHidden && !areRowsLoading && (
        <>
          {earnValue.kinds?.length === 0 && (
            <EmptyComponent drawing="coins" text={st('earn_records_none')} style={style.none} />
          )}
          {(hasArbitrageBots || Boolean(error)) && (
            <ArbitrageBots {...{ property, totals, query: propertyQuery }} />
          )}
          {hasArbitrageBots && (
            <>
              <RunningArbitrageBot />
              <ArbitrageHistoryProfit orders={property?.arbitrage_orders} />
            </>
          )}
          {dualProfit && <StructuredOverviewBarGraph />}
        </>
      )}
    </ScrollView>
  );
};

/** Value and profit of the user's earn products, and the performance of the arbitrage bots. */
export default function EarnOverviewPage() {
  return (
    <SignedInPage title={useStr()('earn_overview')}>
      <Overview />
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  page: { gap: 24, padding: 16 },
  head: { gap: 4 },
  caption: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  total: {
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  none: { paddingVertical: 48 },
  text: { flexShrink: 1, ...font.body, color: t.secondary },
}));
