/*
 * Connects the paged requests for rebalances to the shared record list, which renders each record
 * with `SRActionItem`.
 */
import type { TabProps } from '@/bot/detail/BotDetail';
import { type Rebalance, rebalances } from '@/bot/detail/records/rebalances';
import { useRecords } from '@/bot/detail/records/useRecords';
import { RecordList } from './RecordList';
import { SRActionItem } from './SRActionItem';

/**
 * Kept outside the component so that each render passes the same function.
 */
const idOf = ({ id }: Rebalance) => id;

/** Lists the rebalances of a basket bot (`SR`: smart rebalance). */
export const SROrderIncome = ({ bot, isVisible }: TabProps) => (
  <RecordList
    bot={bot}
    pages={useRecords({
      botId: bot.id,
      isPublished: bot.isPublished,
      isVisible,
      name: ['rebalances'],
      // `token` selects the page to request.
      queryFn: (token) => rebalances(bot, token),
      idOf,
    })}
    Row={SRActionItem}
  />
);
