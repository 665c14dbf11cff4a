/*
 * Shows one complete list of records for a published bot, chosen by the `list` parameter of the
 * route. The name is looked up in a table that pairs each list with a title and a render function.
 * The other parameters become the reference that the loader gets, and the render function runs
 * once the loader hands over the bot. The header sits outside the loader, so the title doesn't
 * depend on the bot.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useParams } from '@/base/route/useParams';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { type PublishedBot, toBotReference } from '@/bot/published/publishedBot';
import { Days } from '@/bot/screens/detail/records/Days';
import { GridTransactionDetail } from '@/bot/screens/detail/records/GridTransactionDetail';
import { Operations } from '@/bot/screens/detail/records/Operations';
import { Signals } from '@/bot/screens/detail/records/Signals';
import { SROrderIncome } from '@/bot/screens/detail/records/SROrderIncome';
import { PublishedBotLoader } from '@/bot/screens/published/PublishedBotLoader';
import { PageHeader } from '@/component/page/PageHeader';
import { BotFeedListView } from './actions';
import { SmartCopyInvestmentRatioView } from './CoinShares';
import { BotInvestAmountRankView } from './copiers';
import { AllComments } from './discussion';
import type { PublishedList } from './routes';

interface List {
  title: PlainMessageId;
  /**
   * Lists that ignore `isVisible` get the whole published bot. The others get only its `order`, as
   * the lists of the bot details do.
   */
  show: (bot: PublishedBot, isVisible: boolean) => ReactNode;
}

/** Reuses the lists of the user's own bots where possible. */
const lists: Record<PublishedList, List> = {
  actions: { title: 'published_actions', show: (bot) => <BotFeedListView bot={bot} /> },
  discussion: { title: 'published_discussion', show: (bot) => <AllComments bot={bot} /> },
  copiers: { title: 'published_copiers', show: (bot) => <BotInvestAmountRankView bot={bot} /> },
  shares: { title: 'bot_basket_title', show: (bot) => <SmartCopyInvestmentRatioView bot={bot} /> },
  days: {
    title: 'published_income',
    show: ({ order }, isVisible) => <Days bot={order} isVisible={isVisible} />,
  },
  trades: {
    title: 'word_trades',
    show: ({ order }, isVisible) => <GridTransactionDetail bot={order} isVisible={isVisible} />,
  },
  signals: {
    title: 'word_signals',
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

/** Complete list of one kind of records of a published bot. */
export default function PublishedRecordsPage() {
  const st = useStr();
  const style = useStyle(styles);
  // Without parameters, or without a list, the page shows the actions. `address` keeps the
  // remaining parameters, which identify the bot.
  const { list = 'actions', ...address } = useParams('PublishedRecordsPage') ?? {};
  // Read here because hooks must run at the top level of the component. The `show` functions run
  // inside the loader's callback, so they get the value as an argument.
  const isVisible = usePageActive();
  // Addresses can contain unknown names.
  const knownList = Object.hasOwn(lists, list) ? list : 'actions';
  // The title and the content both use `knownList`, so they match even for an unknown name.
  return (
    <View style={style.page}>
      <PageHeader title={st(lists[knownList].title)} />
      <PublishedBotLoader bot={toBotReference(address)}>
        {(bot) => lists[knownList].show(bot, isVisible)}
      </PublishedBotLoader>
    </View>
  );
}

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
