import { useIsLogin } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { useFeed, waitingActions } from '@/bot/published/feed/actions';
import type { PublishedBot } from '@/bot/published/record';
import { PagedList } from '@/component/list/PagedList';
import { useQuery } from '@/network/query/useQuery';
import { LatestRows } from '../../detail/records/LatestRows';
import { ActionRow } from './ActionRow';
import { Section, usePartOfPage } from './Section';

/** What the user has done with the bot that is still under way. */
const Waiting = ({ bot }: { bot: PublishedBot }) => {
  const isVisible = usePageActive();
  const { data } = useQuery({ ...waitingActions(bot), enabled: useIsLogin() && isVisible });
  return data?.map((action) => <ActionRow key={action.id} bot={bot} action={action} isWaiting />);
};

/** What has been done with a published bot lately: by its leader, and by those who copy it. */
export const LatestActions = ({ bot }: { bot: PublishedBot }) => {
  const st = useStr();
  return (
    <Section bot={bot} title={st('published_actions')} list="actions">
      <Waiting bot={bot} />
      <LatestRows pages={useFeed(bot, usePageActive())} {...usePartOfPage(bot, 'actions')}>
        {(action) => <ActionRow key={action.id} bot={bot} action={action} />}
      </LatestRows>
    </Section>
  );
};

/** The same from the beginning. */
export const BotFeedListView = ({ bot }: { bot: PublishedBot }) => (
  <PagedList
    list={useFeed(bot, usePageActive())}
    keyExtractor={({ id }) => id}
    renderItem={({ item }) => <ActionRow bot={bot} action={item} />}
    header={<Waiting bot={bot} />}
  />
);
