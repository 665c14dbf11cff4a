/*
 * Loads the activities of a market group from the exchange and gives them to components through a
 * cached query. The response passes through lenient readers, which drop entries without usable
 * content, so that components get typed records or an empty list.
 */
import { map } from 'rxjs';
import { type ActivityContent, readActivityContent } from '@/component/link/activityContent';
import { toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';

/** Groups of markets to which activities belong. An activity is an offer of the exchange, with a link. */
export const ActiveGroupId = { TRAD_FI: 'TradFi' } as const;

interface ListQuery {
  group_id: (typeof ActiveGroupId)[keyof typeof ActiveGroupId];
  app_lang: string;
}

interface Activity extends ActivityContent {
  id: string;
}

const getActivityList = (data: ListQuery) =>
  Network.get({
    url: `${getHostConfig().activityApiHost}/activity-api/common/activity_list`,
    data: { ...data },
    authType: AuthType.None,
  }).pipe(
    map((response) =>
      toRecordList(toRecordOrEmpty(response).list).flatMap((record): Activity[] => {
        // An entry whose content can't be read becomes an empty array, which `flatMap` removes, so
        // one bad entry doesn't cost the others.
        const content = readActivityContent(record);
        return content ? [{ ...content, id: String(record.activity_id) }] : [];
      }),
    ),
  );

/**
 * A shared constant, so that renders without data get the same array and effects depending on it
 * don't run again.
 */
const noActivities: readonly Activity[] = [];

/** Current activities of the exchange for a group of markets. */
export const useActivityList = (query: ListQuery, enabled: boolean): readonly Activity[] => {
  // The whole query is part of the key, so each group and language has its own cached list.
  const { data } = useQuery({
    key: ['activityList', query],
    queryFn: () => getActivityList(query),
    enabled,
    staleTime: minute,
  });
  return data ?? noActivities;
};
