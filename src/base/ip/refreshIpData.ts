import { getHostConfig } from '@/network/host/HostConfigManager';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';
import { dispatch } from '../store/store';
import { dispatchIPLocaleData, updateIpAvailableDataActionType } from './ipLocation';

const ignored = () => {};

/** Asks the servers where the user is, and what is available there. Without an answer nothing is withheld. */
export const refreshIpData = () => {
  const { publicApiHost } = getHostConfig();
  Network.get({ url: `${publicApiHost}/ip/available/` }).subscribe({
    next: (data) => {
      if (isRecord(data)) dispatch(updateIpAvailableDataActionType, data);
    },
    error: ignored,
  });
  Network.get<{ country_code?: string }>({ url: `${publicApiHost}/ip/locale/` }).subscribe({
    next: (data) => dispatchIPLocaleData({ data }),
    error: ignored,
  });
};
