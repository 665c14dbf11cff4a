import { getHostConfig } from './HostConfigManager';

const ownSite = () => new URL(getHostConfig().webHost);

/** Whether a host belongs to the exchange's web site. */
export const isOwnHost = (host: string): boolean => {
  const own = ownSite().host;
  return host === own || host.endsWith(`.${own}`);
};

/** The hosts that `isOwnHost` accepts, as a source list for a content security policy. */
export const ownSites = (): string => {
  const { protocol, host } = ownSite();
  return `${protocol}//${host} ${protocol}//*.${host}`;
};
