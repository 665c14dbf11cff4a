// Spare: no page links to the account pages of the web site.

import { isInMainlandChina } from '@/base/ip/ipLocation';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { Constants } from '@/platform/build/constants';

/** URL of the account pages. The sister edition has separate ones for mainland China. */
export const getWebAccountsHost = (): string => {
  const { webAccountsHost } = getHostConfig();
  const mainland = process.env.EXPO_PUBLIC_MAINLAND_ACCOUNTS_HOST;
  if (!Constants.isDunra || Constants.useBetaApi || !mainland) return webAccountsHost;
  return isInMainlandChina() ? mainland : webAccountsHost;
};
