import { map, type Observable } from 'rxjs';
import { usePagedList } from '@/component/list/usePagedList';
import { AuthType } from '@/network/request/AuthType';
import type { Question } from '@/network/query/cache';
import { type Data, numberOf, recordsOf, textOf } from '@/trade_api/orders/fields';
import { given, hosts, question } from '@/trade_api/requests';
import { type Named, publishedKey } from '../record';

/** Something that was done with a published bot, by its leader or by somebody who copies it. */
export interface FeedAction {
  id: string;
  /** `create`: the bot was published; `open`, `close`, `invest_in`: money came or went. */
  action: string;
  /** Milliseconds. */
  time: number;
  /** Nothing where no money has moved. */
  amount?: string;
  coin: string;
  /** More than people usually put in. */
  isLarge: boolean;
  userId?: string;
  nickname?: string;
}

const toAction = (item: Data): FeedAction => {
  const amount = numberOf(item.investment_amount);
  const large = numberOf(item.large_amount_threshold);
  return {
    id: textOf(item.feed_id) ?? '',
    action: textOf(item.action) ?? '',
    time: numberOf(item.create_time) || numberOf(item.timestamp),
    amount: amount > 0 ? textOf(item.investment_amount) : undefined,
    coin: textOf(item.investment_token) ?? '',
    isLarge: large > 0 && amount > large,
    userId: textOf(item.user_id),
    nickname: textOf(item.nickname),
  };
};

const feedPage = ({ id }: Named, page_token?: string) =>
  question<Data>(
    `${hosts().kolFApi}/order_feed_list`,
    { hm_order_id: id, ...given({ page_token }) },
    { authType: AuthType.None },
  ).pipe(
    map(({ list, next_page_token }) => ({
      rows: recordsOf(list).map(toAction),
      next: textOf(next_page_token),
    })),
  );

/** What has been done with a published bot, the latest first. */
export const useFeed = (bot: Named, isVisible: boolean) =>
  usePagedList({
    key: [...publishedKey(bot), 'feed'],
    ask: (token?: string) => feedPage(bot, token),
    enabled: isVisible,
  });

/** What the user has done with it that is still under way. */
export const waitingActions = (bot: Named): Question<FeedAction[]> => ({
  key: [...publishedKey(bot), 'waiting'],
  ask: (): Observable<FeedAction[]> =>
    question<Data>(`${hosts().kolFApi}/order_feed_wait_list`, {
      hm_order_id: bot.id,
      hm_order_type: bot.type,
    }).pipe(map(({ list }) => recordsOf(list).map(toAction))),
});
