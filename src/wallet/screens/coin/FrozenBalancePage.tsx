/*
 * Shows where the frozen part of a coin's balance is held, one card per bot or per kind of spot
 * freeze. Three sources are combined: the balance snapshot, the balances inside strategies, and
 * the running bots. The first two are required and produce the entries through `frozenEntries`;
 * the bots only add a name, a date and a link to entries with a matching id. Until the required
 * data is there, the page shows loading or an error with a retry.
 */
import { ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { map } from 'rxjs';
import { SignedInPage } from '@/account/views/SignedInPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate, navigateTo } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useLocale, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { pageOfBot } from '@/bot/card/pageOfBot';
import { queryAllRuningBotOrders } from '@/bot/list/listRequests';
import { botQueryKey } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { botNameOf } from '@/bot/views/botName';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LinkButton } from '@/component/form/LinkButton';
import { ForwardArrow } from '@/component/icon/arrows';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useQuery } from '@/network/query/useQuery';
import { findCoin } from '@/wallet/balances/displayRows';
import {
  RefreshBalancesFull,
  useBalancesError,
  useBalancesFull,
  useBalancesStale,
} from '@/wallet/balances/fullBalance';
import { spotRowsOf } from '@/wallet/balances/spotRows';
import { strategyBalances } from '@/wallet/balances/strategyBalances';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import { frozenEntries, type FrozenEntry } from './frozenEntries';

/** The user's running bots by id, including dual investment bots. Unknown types are omitted, as they have no page. */
const runningBots = {
  key: [...botQueryKey, 'running'],
  // `flatMap` removes one level of nesting, so `[[bot.id, bot]]` adds one key and value pair to
  // the map and `[]` adds nothing. The ids must equal the entry ids, which `frozenEntries` makes
  // with `String(strategyId)`.
  queryFn: () =>
    queryAllRuningBotOrders({ include_dual_auto: true }).pipe(
      map((bots) => new Map(bots.flatMap((bot) => (bot.orderType === 'unknown' ? [] : [[bot.id, bot]])))),
    ),
};

interface EntryProps extends FrozenEntry {
  coin: string;
  /** `undefined` for other reasons than bots, and if the bots fail to load. */
  bot?: ExchangeOrder;
}

/**
 * One card. With a bot it is a link to the bot's page, otherwise a plain view with the same
 * content.
 */
const Entry = ({ id, reason, symbol, frozen, coin, bot }: EntryProps) => {
  const style = useStyle(styles);
  const st = useStr();
  const { secondary } = useTheme();
  const { year_minute } = useDateFormatter();
  const { balanceText } = useAmountFormatters();
  // Made by the same function as `symbol` in spot entries, so the two are equal there and no
  // detail is shown. If a bot's record is missing, "BTC/USDT" differs from "BTC" and is shown
  // instead of the bot's name.
  const name = SymbolDataProvider.getCoinDisplay(coin);
  // The page's title already contains the coin, so `symbol` is shown only if it is a pair.
  const detail = bot
    ? st('frozen_bot_since', { bot: botNameOf(bot), date: year_minute(bot.timestamp) })
    : symbol !== name && symbol;
  const content = (
    <View style={style.content}>
      <View style={style.words}>
        <Text style={style.reason}>{st(reason)}</Text>
        {detail && <Text style={style.symbol}>{detail}</Text>}
        {id === 'frozen_by_risk' && (
          // Frozen by the exchange, for a check. The linked page explains how the user can release it.
          <LinkButton text={st('thawing.frozen.know')} onPress={() => navigate('UnfreezeCenterPage')} />
        )}
      </View>
      <Text style={style.amount}>{balanceText(frozen, coin, name)}</Text>
    </View>
  );
  // Without the bot's record there is no page to open, so the card gets neither the link role nor
  // the arrow.
  if (!bot) return <View style={style.card}>{content}</View>;
  const open = () => {
    const page = pageOfBot(bot);
    navigateTo(page.name, page.params);
  };
  return (
    <TouchableOpacity role="link" onPress={open} style={style.card}>
      {content}
      <ForwardArrow size={16} color={secondary} />
    </TouchableOpacity>
  );
};

const Entries = ({ coin }: { coin: string }) => {
  const style = useStyle(styles);
  const st = useStr();
  const { bottom } = useSafeAreaInsets();
  const snapshot = useBalancesFull(useLocale(), usePageActive());
  const isStale = useBalancesStale();
  const balancesError = useBalancesError();
  const { data: strategies, error, refetch } = useQuery(strategyBalances);
  // Only the loading state is read. If this query fails, the entries still appear, but without bot
  // names and links.
  const { data: bots, isLoading: areBotsLoading } = useQuery(runningBots);
  const rows = spotRowsOf(snapshot);
  // An error counts only while there is no data: strategies that are already loaded stay on screen
  // if a later request fails.
  const haveStrategiesFailed = !strategies && error !== null;
  // A response without the spot account counts as failed, too.
  const haveBalancesFailed = !rows && (isStale || snapshot !== undefined);
  // Requests both required sources again, whichever of them failed, as the error view has a single
  // retry button.
  const retry = () => {
    RefreshBalancesFull();
    void refetch();
  };
  // Also waits for the bots, so that cards don't turn from plain views into links after they
  // appear. A failure of a required source ends the loading state even if other requests are still
  // running.
  if (!rows || !strategies || areBotsLoading)
    return (
      <PageLoadingOrError
        isLoading={!haveStrategiesFailed && !haveBalancesFailed}
        error={error ?? balancesError}
        onRetry={retry}
      />
    );
  // `frozenEntries` accepts a missing row, so a coin that is held only inside bots can still be
  // listed.
  const row = findCoin(rows, coin);
  // Parts in bots count free and frozen coins together: 1 free and 0.5 frozen give an entry of
  // 1.5. A bot whose sum is 0 gets no entry, so the list can be empty even with running bots.
  const entries = frozenEntries(coin, row, strategies);
  if (!entries.length)
    return <EmptyComponent drawing="coins" text={st('future_no_data')} style={style.empty} />;
  // The bottom inset is added to the padding, so an inset of 34 gives 58 and the last card can
  // scroll clear of the screen's edge.
  return (
    <ScrollView contentContainerStyle={[style.list, { paddingBottom: bottom + 24 }]}>
      {entries.map((entry) => (
        <Entry key={entry.id} {...entry} coin={coin} bot={bots?.get(entry.id)} />
      ))}
    </ScrollView>
  );
};

/** Explains which bots, orders and transfers freeze parts of a coin's balance. */
export default function FrozenBalancePage() {
  const st = useStr();
  // The page also opens without parameters: the empty object keeps the destructuring from
  // throwing, and the coin is then USDT.
  const { coin = 'USDT' } = useParams('FrozenBalancePage') ?? {};
  return (
    <SignedInPage title={st('frozen_title', { coin: SymbolDataProvider.getCoinDisplay(coin) })}>
      <Entries coin={coin} />
    </SignedInPage>
  );
}

/**
 * If the words and the amount don't fit side by side, the amount wraps to its own line, where the
 * automatic start margin still keeps it at the end.
 */
const styles = createStyles((t) => ({
  empty: { paddingTop: 96, paddingHorizontal: 16 },
  list: { paddingHorizontal: 16, paddingTop: 8, gap: 8 },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    padding: 16,
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  content: {
    flex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 12,
    rowGap: 4,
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
