import { getHostConfig } from '@/network/host/HostConfigManager';

const parse = (url: unknown) => (typeof url === 'string' && URL.canParse(url) ? new URL(url) : undefined);

/** More than an author can add would only push all else away. */
const most = 9;

/** The pictures of a text that lie with us. Any other would tell its host who reads, and from where. */
export const trustedImageUrls = (urls: unknown): string[] => {
  const ours = new Set(Object.values(getHostConfig()).map((url) => parse(url)?.origin));
  const all: unknown[] = Array.isArray(urls) ? urls : [];
  // As it was checked: phones read some addresses in another way.
  const shown = all.flatMap((url) => {
    const address = parse(url);
    return address && ours.has(address.origin) ? address.href : [];
  });
  return [...new Set(shown)].slice(0, most);
};
