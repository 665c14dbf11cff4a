import { useState } from 'react';
import { usePageFocused } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { StorageUtils } from '@/network/store/StorageUtils';
import { hosts, question } from '@/trade_api/requests';

/** The places in the app for which work on the exchange is announced. */
export const MaintenanceLocation = {
  futures: 1,
  spot: 2,
  deposit: 3,
  withdraw: 4,
  transfer: 5,
  velkorCard: 6,
} as const;
export type MaintenanceLocation = (typeof MaintenanceLocation)[keyof typeof MaintenanceLocation];

export interface MaintenanceNotice {
  id: number;
  content?: string;
  /** Where more is said. */
  link?: string;
}

const notices = {
  key: ['maintenance notices'],
  ask: () =>
    question<{ location_map?: Partial<Record<string, MaintenanceNotice>> }>(
      `${hosts().publicApiHost}/maintenance/list`,
      {},
      { authType: AuthType.None },
    ),
};

/** The notice for a place, read anew each time the page comes to the front, until the user closes this very one. */
export const useMaintenance = (
  location: MaintenanceLocation,
): [notice: MaintenanceNotice | undefined, close: () => void] => {
  const key = `KEY_MAINTENANCE_LOCATION_SHOW${location}`;
  const { data } = useQuery({ ...notices, enabled: usePageFocused() });
  const [closedId, setClosedId] = useState(() => StorageUtils.getString(key));
  const notice = data?.location_map?.[location];
  const close = () => {
    if (!notice) return;
    StorageUtils.setString(key, String(notice.id));
    setClosedId(String(notice.id));
  };
  return [notice && String(notice.id) !== closedId ? notice : undefined, close];
};

/** What the exchange writes about its wallets. */
export const toMaintainPage = () => navigate('link', { url: `${getHostConfig().webHost}/wallet-notices` });
