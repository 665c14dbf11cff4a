import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { useFeed, waitingActions } from '@/bot/published/actions';
import type { Named, PublishedBot } from '@/bot/published/publishedBot';
import { useAfterChange } from '@/change/busy';
import { useFetchPermissionInfo } from '@/community/moderation';
import { PagedList } from '@/component/list/PagedList';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { LatestRows } from '@/bot/screens/detail/records/LatestRows';
import { OfPublishedBot } from '@/bot/screens/published/OfPublishedBot';
import { ActionRow } from './ActionRow';
import { Section, usePartOfPage } from './Section';

/** What the user has done with their own bot, and has said nothing of yet. */
const useUnexplained = (bot: PublishedBot) => {
  const userId = useAccountInfoUserId();
  const isVisible = usePageActive();
  const isOwn = userId !== undefined && userId === bot.owner;
  const { data } = useQuery({ ...waitingActions(bot), enabled: isOwn && isVisible });
  // What is said leaves the list.
  useAfterChange('community/bot/', () => void queries.refresh(waitingActions(bot).key));
  return (id: string) => data?.some((entry) => entry.id === id) === true;
};

const LatestActionRows = ({ bot }: { bot: PublishedBot }) => {
  useFetchPermissionInfo();
  const isUnexplained = useUnexplained(bot);
  const { pages } = useFeed('actions', bot, usePageActive());
  return (
    <LatestRows pages={pages} {...usePartOfPage(bot, 'actions')}>
      {(entry) => (
        <ActionRow key={entry.id} bot={bot} entry={entry} isUnexplained={isUnexplained(entry.id)} />
      )}
    </LatestRows>
  );
};

/** What has been done with a published bot lately: by its leader, and by those who copy it. */
export const LatestActions = ({ bot }: { bot: PublishedBot }) => (
  <Section bot={bot} title={useStr()('published_actions')} list="actions">
    <LatestActionRows bot={bot} />
  </Section>
);

/** The same below a post about the bot, of which only the name is known. */
export const ActionsBelowPost = ({ bot }: { bot: Named }) => (
  <OfPublishedBot bot={bot}>{(known) => <LatestActionRows bot={known} />}</OfPublishedBot>
);

/** The same from the beginning. */
export const BotFeedListView = ({ bot }: { bot: PublishedBot }) => {
  useFetchPermissionInfo();
  const isUnexplained = useUnexplained(bot);
  return (
    <PagedList
      list={useFeed('actions', bot, usePageActive()).pages}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => (
        <ActionRow key={item.id} bot={bot} entry={item} isUnexplained={isUnexplained(item.id)} />
      )}
    />
  );
};
