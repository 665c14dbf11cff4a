import { Text, View } from 'react-native';
import { useInitializedAccountInfoUserId } from '@/account/state/accountHooks';
import { SignInUpView } from '@/account/views/SignInUpView';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { profitFigure } from '@/bot/card/figureTexts';
import { useLeaderNotices } from '@/bot/list/leaderNotices';
import { openBotTab } from '@/bot/list/openBotTab';
import { useListPrices } from '@/bot/list/useListPrices';
import { useRefreshAfterClosing } from '@/bot/list/useRefreshAfterClosing';
import { useRefreshCopyBotOrderList } from '@/bot/list/useRefreshCopyBotOrderList';
import { botOrders } from '@/bot/live/botOrders';
import { useLiveBots } from '@/bot/live/useLiveBots';
import { totalProfitOf } from '@/bot/profit/totals';
import { ownCopies, ownLendingBot, useTotalProfit } from '@/bot/published/ownCopies';
import type { BotReference } from '@/bot/published/publishedBot';
import { BotCard } from '@/bot/screens/card/BotCard';
import { BotListSkeleton } from '@/bot/screens/list/BotListSkeleton';
import { PagedList } from '@/component/list/PagedList';
import { RowVisibility } from '@/component/list/rowVisibility';
import { useCanReadRecords } from '@/market/catalogue/useSymbols';
import { useQuery } from '@/network/query/useQuery';

const openEnded = () => openBotTab('botOrderList', { status: 'history' });

/** Total profit of several copies. */
const Total = ({ ids }: { ids: readonly string[] }) => {
  const st = useStr();
  const style = useStyle(styles);
  // All copies of a bot count in the same coin. For some types, it isn't the quote coin.
  const firstCopy = botOrders.get(ids[0] ?? '');
  const coin = (firstCopy && totalProfitOf(firstCopy)?.coin) ?? '';
  // Without a title, as the number of copies is above the value.
  const { value, unit, tone = 'plain' } = profitFigure('', useTotalProfit(ids), coin);
  return (
    <View style={style.total}>
      <Text style={style.title}>{st('copies_total', { count: ids.length })}</Text>
      <Text style={[style.value, style[tone]]}>
        {value}
        <Text style={style.unit}>{` ${unit}`}</Text>
      </Text>
    </View>
  );
};

interface Props {
  bot: BotReference;
  /** Id of the user's lending bot from which the page was opened: `bot` itself, or a copy of it. */
  loanId?: string;
}

const noIds: readonly string[] = [];

/** Loads the ids of the listed bots, and keeps their cards up to date. */
const useCopies = ({ bot, loanId }: Props) => {
  // Applies the server's push messages about the user's bots.
  useLiveBots();
  const hasMarkets = useCanReadRecords();
  // The user has opened the public page of their own lending bot. Users can't copy their own bots, so the list contains the bot
  // itself.
  const isOwnLendingBot = loanId === bot.id;
  const query = useQuery({
    ...(isOwnLendingBot ? ownLendingBot(bot) : ownCopies(bot)),
    enabled: hasMarkets,
  });
  const ids = query.data ?? noIds;
  // The following hooks don't depend on each other. This one loads the latest changes by leaders.
  useLeaderNotices(ids);
  // Subscribes to the prices of all cards at once.
  useListPrices(ids);
  // When a bot has closed, refreshes the user's lists, and may ask for a rating of the app.
  useRefreshAfterClosing(ids);
  // Polls copies of lead traders: they contain several bots, for which there are no push messages.
  useRefreshCopyBotOrderList(ids);
  return query;
};

const Copies = (props: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, fill } = useTheme();
  const { data, error, isFetching, refetch } = useCopies(props);
  return (
    <RowVisibility keys={data}>
      {(visibilityProps) => (
        <PagedList
          list={{
            listData: data,
            error: error ?? undefined,
            refreshing: isFetching,
            refresh: () => refetch(),
          }}
          header={data && data.length > 1 ? <Total ids={data} /> : undefined}
          keyExtractor={(id) => id}
          renderItem={({ item }) => (
            <View style={style.card}>
              <BotCard id={item} />
            </View>
          )}
          {...visibilityProps}
          contentContainerStyle={style.content}
          emptyState={{
            drawing: 'bot',
            text: st('copies_none'),
            buttonText: st('copy_bot_mine_bot_go_to_history'),
            onPress: openEnded,
            // A secondary action: don't highlight the button.
            pressBgColor: fill,
            pressTextColor: accent,
          }}
          {...(!data && !error && { ListEmptyComponent: <BotListSkeleton /> })}
        />
      )}
    </RowVisibility>
  );
};

/** The user's running copies of a published bot, with the same cards as in the list of bots. */
export default function MyCopies(props: Props) {
  const st = useStr();
  const style = useStyle(styles);
  const { userId, isInitialized } = useInitializedAccountInfoUserId();
  if (userId) return <Copies key={props.bot.id} {...props} />;
  if (!isInitialized) return <BotListSkeleton />;
  return <SignInUpView text={st('copies_guest')} style={style.guest} />;
}

const styles = createStyles((t) => ({
  guest: { paddingTop: 96, paddingHorizontal: 16 },
  content: { paddingTop: 12, paddingBottom: 24 },
  card: { paddingHorizontal: 16, paddingBottom: 12 },
  total: { paddingHorizontal: 16, paddingBottom: 16 },
  title: { ...font.label, color: t.secondary },
  value: { ...font.figure, fontWeight: '600', fontVariant: ['tabular-nums'] },
  unit: { fontSize: 16, fontWeight: '400', color: t.secondary },
  rise: { color: t.increase },
  fall: { color: t.decrease },
  plain: { color: t.accent },
}));
