import { type ActivityContent, readActivityContent } from '@/component/link/activityContent';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';

/** What activities are about. */
export const ActiveGroupId = { TRAD_FI: 'TradFi' } as const;

interface ListQuery {
  group_id: (typeof ActiveGroupId)[keyof typeof ActiveGroupId];
  app_lang: string;
}

interface Activity extends ActivityContent {
  id: string;
}

const getActivityList = (data: ListQuery) =>
  Network.get<{ list?: unknown[] }>({
    url: `${getHostConfig().activityApiHost}/activity-api/common/activity_list`,
    data: { ...data },
    authType: AuthType.None,
  });

const none: readonly unknown[] = [];

/** What the exchange does for a group of markets now. */
export const useActivityList = (query: ListQuery, enabled: boolean): Activity[] => {
  const { data } = useQuery({
    key: ['activityList', query],
    ask: () => getActivityList(query),
    enabled,
    freshFor: 60_000,
  });
  return (data?.list ?? none).flatMap((sent) => {
    const said = readActivityContent(sent);
    return said && isRecord(sent) ? [{ ...said, id: String(sent.activity_id) }] : [];
  });
};
