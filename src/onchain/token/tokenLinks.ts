import type { PlainMessageId } from '@/base/texts/translate';
import { readWebLink } from '@/component/link/webLink';
import type { TokenDetail } from '@/onchain/records/tokens';
import { getBlockExplorerUrl } from '@/wallet/history/blockExplorers';

export type SocialPlace = 'x' | 'telegram' | 'website' | 'tracker';
export interface SocialLink {
  place: SocialPlace;
  title: PlainMessageId;
  url: string;
}

/** A page of X, where the name can be one there. */
const getTwitterUrl = (name: string): string | undefined =>
  /^@?\w{1,15}$/.test(name) ? `https://x.com/${name.replace('@', '')}` : undefined;

/** Anybody can write these, and they open outside as they are written: only pages of the web do. */
const onlyWeb = (link: string | undefined): string | undefined => (readWebLink(link) ? link : undefined);

type Linked = Pick<TokenDetail, 'token_address' | 'social_links' | 'tracker_link'>;

/** Where else one reads of a token. One place always knows it: the chain's own records. */
export const socialLinksOf = ({ token_address, social_links, tracker_link }: Linked): SocialLink[] => {
  const { twitter_username, telegram, website } = social_links ?? {};
  const links: [SocialPlace, PlainMessageId, string | undefined][] = [
    ['x', 'onchain_token_on_x', twitter_username && getTwitterUrl(twitter_username)],
    ['telegram', 'onchain_token_on_telegram', onlyWeb(telegram)],
    ['website', 'onchain_token_website', onlyWeb(website)],
    [
      'tracker',
      'onchain_token_tracker',
      onlyWeb(tracker_link) ?? getBlockExplorerUrl({ coinName: 'ETH', address: token_address }),
    ],
  ];
  return links.flatMap(([place, title, url]) => (url ? { place, title, url } : []));
};
