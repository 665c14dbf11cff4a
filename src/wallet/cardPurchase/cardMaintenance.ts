import { type Observable, map } from 'rxjs';
import { toRecordList } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { hosts, sendQuery } from '@/network/request/requests';

/** Groups of payment methods. Cards belong to `EXPRESS`. */
export enum BulkDwChannelMaintenanceType {
  EXPRESS = 'express',
  BULK = 'bulk',
}

/** Payment methods that can be under maintenance. */
export enum ChannelMaintenanceChannel {
  Card = 'Express',
  FvBank = 'FvBank',
  StraitsX = 'StraitsX',
}

interface ChannelMaintenance {
  channel: unknown;
  status: unknown;
}

/** Status of each payment method in a group. */
export const getBulkDwChannelMaintenanceStatus = (
  type: BulkDwChannelMaintenanceType,
): Observable<ChannelMaintenance[]> =>
  sendQuery(`${hosts().fiatUnionHost}/market/channels/maintenance`, { type }).pipe(
    map((entries) => toRecordList(entries).map(({ channel, status }) => ({ channel, status }))),
  );

/** Whether card payments are under maintenance. Without a response, they are assumed to work. */
export const useCardBuyCryptoMaintainStatus = () => {
  const { data = [] } = useQuery({
    key: ['card', 'maintenance'],
    queryFn: () => getBulkDwChannelMaintenanceStatus(BulkDwChannelMaintenanceType.EXPRESS),
  });
  return {
    cardBuyCryptoMaintainStatus: data.some(
      // The server calls maintenance "upgrade".
      ({ channel, status }) => channel === ChannelMaintenanceChannel.Card && status === 'upgrade',
    ),
  };
};
