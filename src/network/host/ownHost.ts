import { getHostConfig } from './HostConfigManager';

/** Whether a host is the edition's own web site. */
export const isOwnHost = (host: string): boolean => {
  const own = new URL(getHostConfig().webHost).host;
  return host === own || host.endsWith(`.${own}`);
};
