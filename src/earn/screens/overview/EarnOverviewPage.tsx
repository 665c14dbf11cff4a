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
import { VolatileText } from '@/component/text/VolatileText';
import { useStructuredWallet } from '@/earn/overview/dualWallet';
import { useEarnValue } from '@/earn/overview/earnWorth';
import {
  type CoinAmount,
  useFSCoinsTotalUSDT,
  useFSPropertyData,
  useFSTotalInvestProfitAndTickers,
  useHasNoMarket,
} from '@/earn/overview/property';
import { StructuredOverviewBarGraph } from '@/earn/screens/dual/orders/StructuredOverviewBarGraph';
import { useHideBalance } from '@/earn/views/useHideBalance';
import type { Numeric } from '@/network/number/SafeDecimal';
import { useBalancesStale } from '@/wallet/balances/fullBalance';
import { ArbitrageBots } from './ArbitrageBots';
import { ArbitrageHistoryProfit } from './ArbitrageHistoryProfit';
import { RunningArbitrageBot } from './RunningArbitrageBot';

interface KindRowProps {
  title: string;
  /** What `profit` counts, and over which period. */
  note?: string;
  /** Both in USD, `undefined` while unknown. */
  invested?: Numeric;
  profit?: Numeric;
  /** Part of `profit` that the user hasn't claimed. */
  unclaimed?: Numeric;
}

/** A kind of earn product, with its balance and profit. */
const KindRow = ({ title, note, invested, profit, unclaimed }: KindRowProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { isHidden, HIDDEN_TEXT } = useHideBalance();
  const valueText = useValueText();
  return (
    <View style={style.line}>
      <View style={style.words}>
        <Text style={style.text}>{title}</Text>
        {!isHidden && note !== undefined && profit !== undefined && <Text style={style.note}>{note}</Text>}
        {/* The text refers to the profit. */}
        {!isHidden && profit !== undefined && Number(unclaimed) > 0 && (
          <Text style={style.note}>{st('earn_overview_unclaimed', { amount: valueText(unclaimed) })}</Text>
        )}
      </View>
      <View style={style.end}>
        {isHidden ? (
          <Text style={style.figure}>{HIDDEN_TEXT}</Text>
        ) : (
          <>
            {invested !== undefined && <Text style={style.figure}>{valueText(invested)}</Text>}
            {profit !== undefined && (
              <VolatileText value={String(profit)} style={style.profit}>
                {valueText(profit, { sign: 'always' })}
              </VolatileText>
            )}
            {invested === undefined && profit === undefined && <Text style={style.figure}>--</Text>}
          </>
        )}
      </View>
    </View>
  );
};

/** Explains what a profit contains, and which coins are missing in it for lack of a price. */
const useNote = () => {
  const st = useStr();
  const isUntraded = useHasNoMarket();
  return (rows: readonly CoinAmount[], explanation?: string) => {
    const coins = [...new Set(rows.map(({ coin }) => coin))].filter(isUntraded).join(', ');
    return (
      [explanation, coins && st('earn_overview_unpriced', { coins })].filter(Boolean).join('\n') || undefined
    );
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
  /**
   * While balances load, the number of rows is unknown. The content below them is hidden, so that it doesn't move later. False if
   * the balances have failed to load.
   */
  const areRowsLoading = !useBalancesStale() && earnValue.isLoading;
  /** Profits by title of the product kind, as in `earnValue.kinds`. Kinds without an entry show no profit. */
  const profitByKind: Partial<Record<PlainMessageId, Pick<KindRowProps, 'note' | 'profit' | 'unclaimed'>>> = {
    bot_kind_deposit: {
      // Field names call flexible savings "lending". The note reads "Interest so far", a text that dual investments use, too.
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
  line: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 16,
  },
  text: { flexShrink: 1, ...font.body, color: t.secondary },
  words: { flexShrink: 1 },
  note: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  end: { alignItems: 'flex-end' },
  figure: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  profit: { ...font.label, fontVariant: ['tabular-nums'] },
}));
