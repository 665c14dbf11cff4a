import { ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInPage } from '@/account/views/SignedInPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useLocale, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { LinkButton } from '@/component/form/LinkButton';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useQuery } from '@/network/query/useQuery';
import { frozenEntries, strategyBalances } from '@/wallet/balances/frozen';
import {
  RefreshBalancesFull,
  useBalancesFull,
  useBalancesProblem,
  useBalancesStale,
} from '@/wallet/balances/fullBalance';
import { findCoin } from '@/wallet/balances/sections';
import { spotRowsOf } from '@/wallet/balances/spotRows';
import { useAmountTexts } from '@/wallet/worth/accountCurrency';

const Entries = ({ coin }: { coin: string }) => {
  const style = useStyle(styles);
  const st = useStr();
  const { balanceText } = useAmountTexts();
  const { bottom } = useSafeAreaInsets();
  const snapshot = useBalancesFull(useLocale(), usePageActive());
  const isStale = useBalancesStale();
  const problem = useBalancesProblem();
  const { data: strategies, error, refetch } = useQuery(strategyBalances);
  const rows = spotRowsOf(snapshot);
  const hasFailed = (!strategies && error !== null) || (!rows && (isStale || Boolean(snapshot)));
  const retry = () => {
    RefreshBalancesFull();
    void refetch();
  };
  if (!rows || !strategies)
    return (
      <PageLoadingOrError
        isLoading={!hasFailed}
        error={error ?? problem}
        onRetry={retry}
        text={st('frozen_failed')}
      />
    );
  const row = findCoin(rows, coin);
  const entries = frozenEntries(coin, row, strategies);
  const name = SymbolDataProvider.getCoinDisplay(coin);
  if (!entries.length)
    return <EmptyComponent drawing="coins" text={st('frozen_none', { coin: name })} style={style.empty} />;
  return (
    <ScrollView contentContainerStyle={[style.list, { paddingBottom: bottom + 24 }]}>
      {entries.map(({ key, reason, symbol, frozen }) => (
        <View key={key} style={style.card}>
          <View style={style.words}>
            <Text style={style.reason}>{st(reason)}</Text>
            {symbol !== name && <Text style={style.symbol}>{symbol}</Text>}
            {key === 'frozen_by_risk' && (
              <LinkButton text={st('thawing.frozen.know')} onPress={() => navigate('UnfreezeCenterPage')} />
            )}
          </View>
          <Text style={style.amount}>{balanceText(frozen, coin, name)}</Text>
        </View>
      ))}
    </ScrollView>
  );
};

/** Why a part of a coin can't be used: what holds it, and how much. */
export default function FrozenBalancePage() {
  const st = useStr();
  const { coin = 'USDT' } = useParams('FrozenBalancePage') ?? {};
  return (
    <SignedInPage title={st('frozen_title', { coin: SymbolDataProvider.getCoinDisplay(coin) })}>
      <Entries coin={coin} />
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  empty: { paddingTop: 96, paddingHorizontal: 16 },
  list: { paddingHorizontal: 16, paddingTop: 8, gap: 8 },
  card: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 12,
    rowGap: 4,
    padding: 16,
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  words: { flexGrow: 1, maxWidth: '100%', gap: 2 },
  reason: { ...font.large, fontWeight: '600', color: t.accent },
  symbol: { ...font.label, color: t.secondary },
  amount: {
    marginStart: 'auto',
    ...font.body,
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));
