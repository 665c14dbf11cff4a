import { getHostConfig } from '@/network/host/HostConfigManager';

const parse = (url: unknown) => (typeof url === 'string' && URL.canParse(url) ? new URL(url) : undefined);

/** Authors can't add more pictures than this in the app. */
const maxPictures = 9;

/** Pictures on the exchange's own hosts. Other hosts could track readers by their IP address. */
export const trustedImageUrls = (urls: unknown): string[] => {
  const trustedOrigins = new Set(Object.values(getHostConfig()).map((url) => parse(url)?.origin));
  const all: unknown[] = Array.isArray(urls) ? urls : [];
  // Return the normalized address that was checked: phones parse some addresses differently.
  const trusted = all.flatMap((url) => {
    const address = parse(url);
    return address && trustedOrigins.has(address.origin) ? address.href : [];
  });
  return [...new Set(trusted)].slice(0, maxPictures);
};
