import { getHostConfig } from './HostConfigManager';

const ownSite = () => new URL(getHostConfig().webHost);

/** Whether a host is the edition's own web site. */
export const isOwnHost = (host: string): boolean => {
  const own = ownSite().host;
  return host === own || host.endsWith(`.${own}`);
};

/** The same hosts, as the rules of browsers name them. */
export const ownSites = (): string => {
  const { protocol, host } = ownSite();
  return `${protocol}//${host} ${protocol}//*.${host}`;
};
