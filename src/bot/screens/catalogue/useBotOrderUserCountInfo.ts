import { useNum } from '@/base/texts/numbers';
import { botTypeName } from '@/bot/kinds/kinds';
import { toNumberOrNaN, toRecordList } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';

/** Returns the formatted number of users by kind: "" while loading, undefined if unavailable. */
export const useBotOrderUserCountInfo = () => {
  const num = useNum();
  const { data, isLoading } = useQuery({
    key: ['botUserCounts'],
    queryFn: () =>
      sendQuery(`${hosts().tradingBotApiHost}/orders/statistical/users/`, {}, { authType: AuthType.None }),
  });
  const rows = toRecordList(data);
  const usersOf = (isCounted: (type: unknown) => boolean): string | undefined => {
    if (isLoading) return '';
    const users = rows
      .filter(({ hm_order_type }) => isCounted(hm_order_type))
      .reduce((sum, row) => sum + toNumberOrNaN(row.num), 0);
    return users > 0 ? num(users, { short: true }) : undefined;
  };
  return {
    /** Includes all kinds with the same display name. */
    get: (type: string) => usersOf((rowType) => botTypeName(rowType) === botTypeName(type)),
    /** Excludes older types with the same display name. */
    getAlone: (type: string) => usersOf((rowType) => rowType === type),
  };
};
