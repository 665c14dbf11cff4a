import { useState } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { type FeedFilter, unexplainedActions, useFeed } from '@/bot/published/actions';
import type { BotReference, PublishedBot } from '@/bot/published/publishedBot';
import { unexplainedFirst } from '@/bot/published/unexplainedFirst';
import { useIsLeader } from '@/bot/published/useIsLeader';
import { LatestRows } from '@/bot/screens/detail/records/LatestRows';
import { PublishedBotLoader } from '@/bot/screens/published/PublishedBotLoader';
import { useRefetchAfterChange } from '@/change/busy';
import { useFetchPermissionInfo } from '@/community/moderation';
import { PagedList } from '@/component/list/PagedList';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { ActionRow } from './ActionRow';
import { Section, useLatestRowsOptions } from './Section';

/**
 * Actions on a published bot, such as an added investment. `isUnexplained`: the action is on the user's own bot, and the user can
 * still publish an explanation.
 */
const useActions = (bot: PublishedBot, filter?: FeedFilter) => {
  // Loads the user's rights as a moderator, who can delete comments on the actions.
  useFetchPermissionInfo();
  const isVisible = usePageActive();
  const isOwn = useIsLeader(bot);
  const { data: unexplainedEntries } = useQuery({ ...unexplainedActions(bot), enabled: isOwn && isVisible });
  // Publishing an explanation removes its action from the unexplained ones. The lock keys of such posts start with this path.
  useRefetchAfterChange('community/bot/', () => void queries.refresh(unexplainedActions(bot).key));
  const { pages } = useFeed('actions', bot, isVisible, filter);
  return {
    // Actions without an explanation come first. All of them are the leader's own, so the list of the copiers' actions has none.
    pages: unexplainedFirst(pages, filter === 'copies' ? undefined : unexplainedEntries),
    isUnexplained: (id: string) => unexplainedEntries?.some((entry) => entry.id === id) === true,
  };
};

const LatestActionRows = ({ bot }: { bot: PublishedBot }) => {
  const { pages, isUnexplained } = useActions(bot);
  return (
    <LatestRows pages={pages} {...useLatestRowsOptions(bot, 'actions')}>
      {(entry) => (
        <ActionRow key={entry.id} bot={bot} entry={entry} isUnexplained={isUnexplained(entry.id)} />
      )}
    </LatestRows>
  );
};

/** Latest actions of the leader and of copiers. */
export const LatestActions = ({ bot }: { bot: PublishedBot }) => (
  <Section bot={bot} title={useStr()('published_actions')} list="actions">
    <LatestActionRows bot={bot} />
  </Section>
);

/** Latest actions below a post about the bot, which loads the bot first. */
export const ActionsBelowPost = ({ bot }: { bot: BotReference }) => (
  <PublishedBotLoader bot={bot}>
    {(publishedBot) => <LatestActionRows bot={publishedBot} />}
  </PublishedBotLoader>
);

/** Complete list of actions. Unlike the latest ones, they are shown without likes and comments. */
export const BotFeedListView = ({ bot }: { bot: PublishedBot }) => {
  const st = useStr();
  const [filter, setFilter] = useState<FeedFilter>('all');
  const { pages, isUnexplained } = useActions(bot, filter);
  return (
    <PagedList
      header={
        <ChoicePills
          choices={[
            { key: 'all', title: st('trade_bot_grid_all') },
            { key: 'leader', title: st('bot_card_leader') },
            { key: 'copies', title: st('copy_copies') },
          ]}
          chosen={filter}
          onChoose={setFilter}
        />
      }
      list={pages}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => (
        <ActionRow bot={bot} entry={item} isUnexplained={isUnexplained(item.id)} hasDiscussion={false} />
      )}
    />
  );
};
