import { useState } from 'react';
import { map } from 'rxjs';
import { usePageFocused } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { localeData } from '@/base/texts/localeData';
import { defineRecord, id, text, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';
import { parseStored } from '@/network/store/json';
import { StorageUtils } from '@/network/store/StorageUtils';

/** The server's numbers of the areas that can have a notice. Its response contains the notices by these numbers. */
export const MaintenanceLocation = {
  futures: 1,
  spot: 2,
  deposit: 3,
  withdraw: 4,
  transfer: 5,
  velkorCard: 6,
} as const;
export type MaintenanceLocation = (typeof MaintenanceLocation)[keyof typeof MaintenanceLocation];

const readNotice = defineRecord({
  id: id(),
  content: text(),
  /** Link to more information. */
  link: text(),
});
type MaintenanceNotice = ReturnType<typeof readNotice>;

const notices = {
  key: ['maintenance notices'],
  queryFn: () =>
    sendQuery(`${hosts().publicApiHost}/maintenance/list`, {}, { authType: AuthType.None }).pipe(
      map((response) => toRecordOrEmpty(toRecordOrEmpty(response).location_map)),
    ),
};

/** Notice for an area, reloaded each time the page becomes visible. Stays hidden after the user has closed it. */
export const useMaintenance = (
  location: MaintenanceLocation,
): [notice: MaintenanceNotice | undefined, close: () => void] => {
  const key = `KEY_MAINTENANCE_LOCATION_SHOW${location}`;
  const { data } = useQuery({ ...notices, enabled: usePageFocused() });
  const [closedId, setClosedId] = useState(() => StorageUtils.getString(key));
  const parsedNotice = readNotice(data?.[location]);
  // Notices without a text are ignored.
  const notice = parsedNotice.content ? parsedNotice : undefined;
  const close = () => {
    if (!notice) return;
    StorageUtils.setString(key, notice.id);
    setClosedId(notice.id);
  };
  return [notice && notice.id !== closedId ? notice : undefined, close];
};

/** Reads a setting such as `{ "en": "https://…" }`. Default: a page of the exchange's website. */
const noticePageOf = (locale: string): string => {
  const configuredPages: unknown = parseStored(process.env.EXPO_PUBLIC_WALLET_NOTICES);
  const byLanguage = toRecordOrEmpty(configuredPages);
  return toOptionalText(byLanguage[locale] ?? byLanguage.en) ?? `${getHostConfig().webHost}/wallet-notices`;
};

/** Opens the exchange's notices about deposits and withdrawals. */
export const toMaintainPage = () => navigate('link', { url: noticePageOf(localeData.read().locale) });
