import { type Observable, map } from 'rxjs';
import { recordsOf } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { hosts, question } from '@/network/request/ask';

/** Families of ways to pay in. */
export enum BulkDwChannelMaintenanceType {
  EXPRESS = 'express',
  BULK = 'bulk',
}

/** Ways to pay in that can be closed for a while. */
export enum ChannelMaintenanceChannel {
  Card = 'Express',
  FvBank = 'FvBank',
  StraitsX = 'StraitsX',
}

interface ChannelMaintenance {
  channel: unknown;
  status: unknown;
}

export const getBulkDwChannelMaintenanceStatus = (
  type: BulkDwChannelMaintenanceType,
): Observable<ChannelMaintenance[]> =>
  question(`${hosts().fiatUnionHost}/market/channels/maintenance`, { type }).pipe(
    map((entries) => recordsOf(entries).map(({ channel, status }) => ({ channel, status }))),
  );

/** Whether cards are closed at present. Who can't tell lets the user try. */
export const useCardBuyCryptoMaintainStatus = () => {
  const { data = [] } = useQuery({
    key: ['card', 'maintenance'],
    ask: () => getBulkDwChannelMaintenanceStatus(BulkDwChannelMaintenanceType.EXPRESS),
  });
  return {
    cardBuyCryptoMaintainStatus: data.some(
      ({ channel, status }) => channel === ChannelMaintenanceChannel.Card && status === 'upgrade',
    ),
  };
};
