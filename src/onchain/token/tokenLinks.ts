import type { PlainMessageId } from '@/base/texts/translate';
import { readWebLink } from '@/component/link/webLink';
import type { TokenDetail } from '@/onchain/records/tokens';
import { getBlockExplorerUrl } from '@/wallet/history/blockExplorers';

export type SocialNetwork = 'x' | 'telegram' | 'website' | 'tracker';
export interface SocialLink {
  place: SocialNetwork;
  title: PlainMessageId;
  url: string;
}

/** Profile on X, if the name is valid there. */
const getTwitterUrl = (name: string): string | undefined =>
  /^@?\w{1,15}$/.test(name) ? `https://x.com/${name.replace('@', '')}` : undefined;

/** Accepts web links only, as they are chosen by the token's creator, and open outside of the app. */
const onlyWeb = (link: string | undefined): string | undefined => (readWebLink(link) ? link : undefined);

type Linked = Pick<TokenDetail, 'token_address' | 'social_links' | 'tracker_link'>;

/** External pages about a token. Without a tracker, the last one is the block explorer. */
export const socialLinksOf = ({ token_address, social_links, tracker_link }: Linked): SocialLink[] => {
  const { twitter_username, telegram, website } = social_links ?? {};
  const links: [SocialNetwork, PlainMessageId, string | undefined][] = [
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
