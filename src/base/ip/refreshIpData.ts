import { dispatch } from '@/base/store/store';
import { defineRecord, texts } from '@/network/answer/fields';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';
import { dispatchIPLocaleData, updateIpAvailableDataActionType } from './ipLocation';

const readPlace = defineRecord(texts('country_code', 'city_name'));

/** After a failed request, the last response stays in the store. */
const ignored = () => {};

const refresh = () => {
  const { publicApiHost } = getHostConfig();
  Network.get({ url: `${publicApiHost}/ip/available/` }).subscribe({
    next: (data) => {
      if (isRecord(data)) dispatch(updateIpAvailableDataActionType, data);
    },
    error: ignored,
  });
  Network.get({ url: `${publicApiHost}/ip/locale/` }).subscribe({
    next: (reply) => dispatchIPLocaleData({ data: readPlace(reply) }),
    error: ignored,
  });
};

/**
 * Requests the user's location and the services available there, at start and whenever the app returns to the foreground. Until
 * the response arrives, all services are available.
 */
export const refreshIpData = () => {
  refresh();
  getTradeDependencyInstance().appState.subscribe((state) => {
    if (state === AppState.enterToForeground) refresh();
  });
};
