import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { areSettingsHidden, type PublishedBot } from '@/bot/published/publishedBot';
import { detailOf } from '@/bot/screens/detail/botDetails';
import { Days } from '@/bot/screens/detail/records/Days';
import { GridTransactionDetail } from '@/bot/screens/detail/records/GridTransactionDetail';
import { GridTransactionHeader } from '@/bot/screens/detail/records/GridTransactionHeader';
import { Operations } from '@/bot/screens/detail/records/Operations';
import { SROrderIncome } from '@/bot/screens/detail/records/SROrderIncome';
import { Section } from './Section';

const records = ({ order }: PublishedBot) => detailOf(order).records(order);

/** What a published bot has earned: by days where its kind tells that, else by its trades. */
export const GridV4IncomeAggregation = ({ bot }: { bot: PublishedBot }) => {
  const st = useStr();
  const isVisible = usePageActive();
  const { order } = bot;
  const known = records(bot);
  const [hasDays, isGrid] = [known.includes('days'), known.includes('trades')];
  if (!hasDays && !isGrid) return null;
  // Trades would tell the settings that a leader hides.
  const hasTrades = !hasDays && !areSettingsHidden(order);
  return (
    <Section bot={bot} title={st('published_income')} list={hasDays ? 'days' : 'trades'}>
      {isGrid && !hasTrades && <GridTransactionHeader bot={order} />}
      {hasDays && <Days bot={order} isVisible={isVisible} />}
      {hasTrades && <GridTransactionDetail bot={order} isVisible={isVisible} />}
    </Section>
  );
};

/** What its leader has changed of a published bot; of a basket, what its rebalances have traded. */
export const LeaderChanges = ({ bot }: { bot: PublishedBot }) => {
  const st = useStr();
  const isVisible = usePageActive();
  const isBasket = records(bot).includes('rebalances');
  const List = isBasket ? SROrderIncome : Operations;
  return (
    <Section
      bot={bot}
      title={st(isBasket ? 'bot_records_rebalances' : 'bot_records_operations')}
      list={isBasket ? 'rebalances' : 'operations'}
      none={isBasket ? undefined : st('published_changes_none', { name: bot.leader })}
    >
      <List bot={bot.order} isVisible={isVisible} />
    </Section>
  );
};
