/*
 * Shows one full list about a published bot, chosen by the route. The page checks the route's
 * parameters and sets the title, then `Records` waits for the markets, loads the bot and hands it
 * to the matching entry of `lists`. Some entries show the bot as published, others pass its
 * `order` to the views that also serve the detail page.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useParams } from '@/base/route/useParams';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { publishedBot, type Named, type PublishedBot } from '@/bot/published/record';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { PageHeader } from '@/component/view/PageHeader';
import { PageToCome } from '@/component/view/PageToCome';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { WaitForMarkets } from '@/market/views/waiting/WaitForMarkets';
import { useQuery } from '@/network/query/useQuery';
import { Days } from '../../detail/records/Days';
import { GridTransactionDetail } from '../../detail/records/GridTransactionDetail';
import { Operations } from '../../detail/records/Operations';
import { Signals } from '../../detail/records/Signals';
import { SROrderIncome } from '../../detail/records/SROrderIncome';
import { BotFeedListView } from './Actions';
import { SmartCopyInvestmentRatioView } from './CoinShares';
import { BotInvestAmountRankView } from './Copiers';
import type { PublishedList } from './routes';

interface List {
  title: PlainMessageId;
  /**
   * Called as a plain function after early returns, so it must not use hooks itself; the
   * components it returns may. `isVisible` is there for views that don't find it out themselves,
   * as `BotFeedListView` does.
   */
  show: (bot: PublishedBot, isVisible: boolean) => ReactNode;
}

/** The lists of one's own bots tell of published ones, too. */
const lists: Record<PublishedList, List> = {
  actions: { title: 'published_actions', show: (bot) => <BotFeedListView bot={bot} /> },
  copiers: { title: 'published_copiers', show: (bot) => <BotInvestAmountRankView bot={bot} /> },
  shares: { title: 'published_shares', show: (bot) => <SmartCopyInvestmentRatioView bot={bot} /> },
  days: {
    title: 'published_income',
    show: ({ order }, isVisible) => <Days bot={order} isVisible={isVisible} />,
  },
  trades: {
    title: 'bot_records_trades',
    show: ({ order }, isVisible) => <GridTransactionDetail bot={order} isVisible={isVisible} />,
  },
  signals: {
    title: 'bot_records_signals',
    show: ({ order }, isVisible) => <Signals bot={order} isVisible={isVisible} />,
  },
  operations: {
    title: 'bot_records_operations',
    show: ({ order }, isVisible) => <Operations bot={order} isVisible={isVisible} />,
  },
  rebalances: {
    title: 'bot_records_rebalances',
    show: ({ order }, isVisible) => <SROrderIncome bot={order} isVisible={isVisible} />,
  },
};

const Records = ({ bot: named, list }: { bot: Named; list: PublishedList }) => {
  const st = useStr();
  // Prices are read with the decimals of their pair.
  const hasMarkets = useSymbolAll().symbolMap.size > 0;
  // The query stays disabled until the markets are there. `bot` is the published record, while
  // `named` holds only the id and type.
  const {
    data: bot,
    isSuccess,
    isFetching,
    refetch,
  } = useQuery({ ...publishedBot(named), enabled: hasMarkets });
  const isVisible = usePageActive();
  // Must come before the checks of the query: while that is disabled, the last line would offer a
  // retry instead of waiting.
  if (!hasMarkets) return <WaitForMarkets />;
  // Tested before the state of the query, so a bot that is already loaded stays on screen during a
  // refetch, and also if that fails.
  if (bot) return lists[list].show(bot, isVisible);
  // A successful answer without a bot means that there is none to show, so a retry isn't offered.
  if (isSuccess) return <EmptyComponent text={st('copy_unknown')} style={{ paddingTop: 96 }} />;
  // What remains is loading or failure; `isFetching` tells them apart.
  return <PageToCome isLoading={isFetching} onRetry={refetch} />;
};

/** One list of what has happened to a published bot, from the latest to the first. */
export default function PublishedRecordsPage() {
  const st = useStr();
  const style = useStyle(styles);
  // Missing parameters leave `id` and `type` undefined, which leads to the text for an unknown
  // bot. The default for `list` covers only a missing value; the check below covers unknown ones,
  // so "abc" shows the actions, too.
  const { hmOrderId: id, hmOrderType: type, list = 'actions' } = useParams('PublishedRecordsPage') ?? {};
  // An address can name anything.
  const shown = Object.hasOwn(lists, list) ? list : 'actions';
  // The header stands even if no bot is named. `key` makes another id start with a new `Records`,
  // so nothing from the previous bot's list is carried over.
  return (
    <View style={style.page}>
      <PageHeader title={st(lists[shown].title)} />
      {id && type ? (
        <Records key={id} bot={{ id, type }} list={shown} />
      ) : (
        <EmptyComponent text={st('copy_unknown')} style={{ paddingTop: 96 }} />
      )}
    </View>
  );
}

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
