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

/** Keys of the bot's lists of records, such as "days". */
const recordKeysOf = ({ order }: PublishedBot) => detailOf(order).records(order);

/** Income of a bot that its leader has published for copying: by day if available, otherwise by trade. Not only for grids. */
export const GridV4IncomeAggregation = ({ bot }: { bot: PublishedBot }) => {
  const st = useStr();
  const isVisible = usePageActive();
  const { order } = bot;
  const recordKeys = recordKeysOf(bot);
  const hasDays = recordKeys.includes('days');
  const isGrid = recordKeys.includes('trades');
  if (!hasDays && !isGrid) return null;
  // Trades would reveal hidden settings.
  const showsTrades = !hasDays && !areSettingsHidden(order);
  return (
    <Section bot={bot} title={st('published_income')} list={hasDays ? 'days' : 'trades'}>
      {/* The grid's total profit. The list of trades already starts with it. */}
      {isGrid && !showsTrades && <GridTransactionHeader bot={order} />}
      {hasDays && <Days bot={order} isVisible={isVisible} />}
      {showsTrades && <GridTransactionDetail bot={order} isVisible={isVisible} />}
    </Section>
  );
};

/** Changes by the leader of a published bot, or rebalances of a basket bot. */
export const LeaderChanges = ({ bot }: { bot: PublishedBot }) => {
  const st = useStr();
  const isVisible = usePageActive();
  const isBasket = recordKeysOf(bot).includes('rebalances');
  const List = isBasket ? SROrderIncome : Operations;
  return (
    <Section
      bot={bot}
      title={st(isBasket ? 'bot_records_rebalances' : 'bot_records_operations')}
      list={isBasket ? 'rebalances' : 'operations'}
      emptyState={isBasket ? undefined : st('published_changes_none')}
    >
      <List bot={bot.order} isVisible={isVisible} />
    </Section>
  );
};
