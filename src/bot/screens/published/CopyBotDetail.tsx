import type { ComponentType } from 'react';
import type { SectionKey } from '@/bot/detail/BotDetail';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { LeaderSettings } from '@/bot/screens/copy/LeaderSettings';
import { useCopyState } from '@/bot/screens/copy/useCopyState';
import { detailOf } from '@/bot/screens/detail/botDetails';
import { LockFund } from './lockFund/LockFund';
import { LatestActions } from './sections/actions';
import { BotDetailSignalHistoryView } from './sections/BotDetailSignalHistoryView';
import { CoinShares } from './sections/CoinShares';
import { TopCopiers } from './sections/copiers';
import { BotFeedDetailDiscuss } from './sections/discussion';
import { DualRounds } from './sections/DualRounds';
import { LeaderRange } from './sections/LeaderRange';
import { GridV4IncomeAggregation, LeaderChanges } from './sections/leaderRecords';
import { Strategies } from './sections/Strategies';

interface Props {
  bot: PublishedBot;
}

/** Applied per section, so that lists can use the full width of the page. */
const margins = { paddingHorizontal: 16 };

/** The link to the form for other settings is only shown for bots that can be copied, as the exchange rejects the others. */
const Settings = ({ bot }: Props) => (
  <LeaderSettings bot={bot} hidesFormLink={useCopyState(bot) !== 'open'} style={margins} />
);

/** Sections without content render nothing. */
const sections: Record<SectionKey, ComponentType<Props>> = {
  range: ({ bot }) => <LeaderRange bot={bot} style={margins} />,
  lockFund: LockFund,
  dualRounds: DualRounds,
  strategies: Strategies,
  shares: CoinShares,
  signals: BotDetailSignalHistoryView,
  income: GridV4IncomeAggregation,
  actions: ({ bot }) => (
    <>
      <LatestActions bot={bot} />
      <BotFeedDetailDiscuss bot={bot} />
    </>
  ),
  copiers: TopCopiers,
  changes: LeaderChanges,
  settings: Settings,
};

/** Further sections of a published bot, depending on its kind. */
export const CopyBotDetail = ({ bot }: Props) =>
  detailOf(bot.order).sections.map((key) => {
    const Section = sections[key];
    return <Section key={key} bot={bot} />;
  });
