import { asciiHost } from './asciiHost';

export interface WebLink {
  /**
   * What to open. Phones read some addresses otherwise than we do: `https://ours\@evil.example/` is a page of ours here, and
   * one of evil.example there. This is the address that was checked, written so that all read the same.
   */
  href: string;
  /** To which it truly leads, without letters that look like others. */
  host: string;
}

/** Reads a link that somebody else has written; nothing where it leads to no web page. */
export const readWebLink = (link: unknown): WebLink | undefined => {
  if (typeof link !== 'string' || !URL.canParse(link)) return undefined;
  const { protocol, host, href } = new URL(link);
  return /^https?:$/.test(protocol) ? { href, host: asciiHost(host) } : undefined;
};
