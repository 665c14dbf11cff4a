import { useMemo } from 'react';
import { map } from 'rxjs';
import { recordsKeyOf } from '@/bot/change/changeBot';
import { type Person, toPerson } from '@/community/people/person';
import { usePaged } from '@/component/list/usePagedList';
import { count, cursor, type Data, defineRecord, list, text, textOf, timeOf } from '@/network/answer/fields';
import { usePages } from '@/network/query/useQuery';
import { given, hosts, question } from '@/network/request/ask';

/** Somebody who came through the link of a bot, and has begun the same. */
export interface Invited extends Pick<Person, 'name' | 'avatar'> {
  /** What they have put in, in USDT. */
  amount?: string;
  /** Milliseconds. */
  time: number;
}

const toInvited = (data: Data): Invited => {
  const { name, avatar } = toPerson(data, undefined);
  return { name, avatar, amount: textOf(data.amount), time: timeOf(data.create_time) };
};

const ask = (id: string, page_token?: string) =>
  question(`${hosts().tradingBotApiHost}/future_grid_v4/${id}/invitations/`, {
    limit: 20,
    ...given({ page_token }),
  }).pipe(
    map(
      defineRecord({
        rows: list(toInvited, 'results'),
        next: cursor('next_page_token'),
        userCount: count('total'),
        amount: text('total_amount'),
      }),
    ),
  );

/** Who came through the link of a futures grid, the latest first, how many they are, and what they have put in. */
export const useLockedOrderShareHistory = ({ id }: { id: string }) => {
  const pages = usePages({
    key: [...recordsKeyOf(id), 'invitations'],
    ask: (token: string | undefined) => ask(id, token),
    firstMark: undefined,
    nextMark: ({ next }) => next,
  });
  const { data } = pages;
  const { userCount, amount } = data?.at(-1) ?? {};
  return {
    list: usePaged(
      pages,
      useMemo(() => data?.flatMap(({ rows }) => rows), [data]),
    ),
    userCount,
    amount,
  };
};
