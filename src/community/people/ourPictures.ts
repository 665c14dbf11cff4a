import { getHostConfig } from '@/network/host/HostConfigManager';

const originOf = (url: unknown) =>
  typeof url === 'string' && URL.canParse(url) ? new URL(url).origin : undefined;

/** More than an author can add would only push all else away. */
const most = 9;

/** The pictures of a text that lie with us. Any other would tell its host who reads, and from where. */
export const ourPictures = (urls: unknown): string[] => {
  const ours = new Set(Object.values(getHostConfig()).map(originOf));
  const all: unknown[] = Array.isArray(urls) ? urls : [];
  const shown = all.flatMap((url) =>
    typeof url === 'string' && ours.has(originOf(url) ?? 'none') ? [url] : [],
  );
  return [...new Set(shown)].slice(0, most);
};
