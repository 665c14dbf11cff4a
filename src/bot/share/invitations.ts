import { useMemo } from 'react';
import { map } from 'rxjs';
import { recordsKeyOf } from '@/bot/change/changeBot';
import { type Person, toPerson } from '@/community/people/person';
import { usePagedResult } from '@/component/list/usePagedList';
import {
  cursor,
  type Data,
  defineRecord,
  list,
  numberOrUndefined,
  text,
  toOptionalText,
  toTimestamp,
} from '@/network/answer/fields';
import { usePages } from '@/network/query/useQuery';
import { hosts, omitEmptyFields, sendQuery } from '@/network/request/requests';

/** A user who started a bot from a shared link. */
export interface InvitedUser extends Pick<Person, 'name' | 'avatar'> {
  /** Investment in USDT. */
  amount?: string;
  /** Milliseconds. */
  time: number;
}

const toInvited = (data: Data): InvitedUser => {
  // The id isn't needed.
  const { name, avatar } = toPerson(data, undefined);
  return { name, avatar, amount: toOptionalText(data.amount), time: toTimestamp(data.create_time) };
};

const fetchInvitations = (id: string, page_token?: string) =>
  sendQuery(`${hosts().tradingBotApiHost}/future_grid_v4/${id}/invitations/`, {
    limit: 20,
    ...omitEmptyFields({ page_token }),
  }).pipe(
    map(
      defineRecord({
        rows: list(toInvited, 'results'),
        next: cursor('next_page_token'),
        userCount: numberOrUndefined('total'),
        amount: text('total_amount'),
      }),
    ),
  );

/**
 * Users who started a bot from the link of a futures grid, latest first, with their number and total investment in USDT. Despite
 * the name, this works for all futures grids, not only for locked ones, whose coins can't be withdrawn before a set time.
 */
export const useLockedOrderShareHistory = ({ id }: { id: string }) => {
  const pages = usePages({
    key: [...recordsKeyOf(id), 'invitations'],
    queryFn: (token: string | undefined) => fetchInvitations(id, token),
    initialPageParam: undefined,
    getNextPageParam: ({ next }) => next,
  });
  const { data } = pages;
  // Each page repeats the totals. The last one was loaded last.
  const { userCount, amount } = data?.at(-1) ?? {};
  return {
    list: usePagedResult(
      pages,
      useMemo(() => data?.flatMap(({ rows }) => rows), [data]),
    ),
    userCount,
    amount,
  };
};
