import { toAsciiHost } from './toAsciiHost';

export interface WebLink {
  /**
   * The normalised address to open. Phones parse some addresses differently: they open `https://ours\@evil.example/` on
   * evil.example. Opening this one ensures that the checked address is used.
   */
  href: string;
  /** Host in ASCII, which exposes letters that only look like others. */
  host: string;
}

/** Parses an external link. Undefined if it isn't a web address. */
export const readWebLink = (link: unknown): WebLink | undefined => {
  if (typeof link !== 'string' || !URL.canParse(link)) return undefined;
  const { protocol, host, href } = new URL(link);
  return /^https?:$/.test(protocol) ? { href, host: toAsciiHost(host) } : undefined;
};
