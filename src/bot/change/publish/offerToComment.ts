import { firstValueFrom, from, map } from 'rxjs';
import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import type { TransferResult } from '@/bot/change/transferOfBot';
import { type BotFeedEntry, unexplainedActions } from '@/bot/published/actions';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { supportsPublishing } from './copyRules';

/** Milliseconds after an action in which the leader can be asked to explain it. */
const maxActionAge = minute;

/** Query for the leader's latest action on a bot if it is new and has no explanation yet, otherwise `null`. */
export const findNewAction = (
  { id, orderType: type }: ExchangeOrder,
  action: 'close' | 'invest_in',
): ServerQuery<BotFeedEntry | null> => {
  const unexplained = unexplainedActions({ id, type });
  return {
    key: [...unexplained.key, action],
    queryFn: () =>
      from(unexplained.queryFn()).pipe(
        map(
          (entries) =>
            entries.find(
              (feedEntry) => feedEntry.action === action && now() - feedEntry.time < maxActionAge,
            ) ?? null,
        ),
      ),
    staleTime: 0,
  };
};

/** Opens the page where the leader explains an action to followers. */
export const commentAction = ({ id, orderType }: ExchangeOrder, { id: feedId, action }: BotFeedEntry) =>
  navigate('ContentPostPage', { hmOrderId: id, hmOrderType: orderType, feedId, action });

/** Offers a leader to explain an added investment to followers. For closed bots, `showClosed` does this. */
export const offerToComment = async (bot: ExchangeOrder, outcome: ChangeOutcome<TransferResult>) => {
  if (outcome.status !== 'accepted' || outcome.reply.state !== 'done' || !supportsPublishing(bot)) return;
  const entry = await queries.fetch(findNewAction(bot, 'invest_in')).catch(() => null);
  if (!entry) return;
  const isConfirmed = await firstValueFrom(
    AlertOb({
      title: $st('copy_post_publish_tips_success_invest_in'),
      content: $st('copy_post_publish_tips_success_sub_invest_in'),
      okText: $st('published_explain_short'),
      cancelText: $st('word_later'),
    }),
  );
  if (isConfirmed) commentAction(bot, entry);
};
