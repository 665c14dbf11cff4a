import { getHostConfig } from '@/network/host/HostConfigManager';

const originOf = (url: unknown) =>
  typeof url === 'string' && URL.canParse(url) ? new URL(url).origin : undefined;

/** The pictures of a text that lie with us. Any other would tell its host who reads, and from where. */
export const ourPictures = (urls: unknown): string[] => {
  const ours = new Set(Object.values(getHostConfig()).map(originOf));
  return Array.isArray(urls) ? urls.filter((url) => ours.has(originOf(url) ?? 'none')) : [];
};
