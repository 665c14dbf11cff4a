import type { PlainMessageId } from '@/base/texts/translate';
import { readWebLink } from '@/component/link/webLink';
import type { TokenDetail } from '@/onchain/records/tokenDetail';
import { getBlockExplorerUrl } from '@/wallet/history/blockExplorers';
import { hideTokenInfo as isEthAddress } from './tokenFacts';

export type SocialNetwork = 'x' | 'telegram' | 'website' | 'tracker';
export interface SocialLink {
  network: SocialNetwork;
  title: PlainMessageId;
  url: string;
}

/** Profile on X, if the name is valid there. */
const getTwitterUrl = (name: string): string | undefined =>
  /^@?\w{1,15}$/.test(name) ? `https://x.com/${name.replace('@', '')}` : undefined;

/** Accepts web links only, as they are chosen by the token's creator, and open outside of the app. */
const webLinkOnly = (link: string | undefined): string | undefined => (readWebLink(link) ? link : undefined);

type TokenWithLinks = Pick<TokenDetail, 'token_address' | 'social_links' | 'tracker_link'>;

/** External pages about a token. Without a tracker, the last one is the block explorer. */
export const socialLinksOf = ({
  token_address,
  social_links,
  tracker_link,
}: TokenWithLinks): SocialLink[] => {
  const { twitter_username, telegram, website } = social_links ?? {};
  // All tokens of the on-chain wallet are on Ethereum. ETH itself has only a placeholder address, which isn't linked.
  const explorerUrl = isEthAddress(token_address)
    ? undefined
    : getBlockExplorerUrl({ coinName: 'ETH', address: token_address });
  const links: [SocialNetwork, PlainMessageId, string | undefined][] = [
    ['x', 'onchain_token_on_x', twitter_username && getTwitterUrl(twitter_username)],
    ['telegram', 'onchain_token_on_telegram', webLinkOnly(telegram)],
    ['website', 'onchain_token_website', webLinkOnly(website)],
    ['tracker', 'onchain_token_tracker', webLinkOnly(tracker_link) ?? explorerUrl],
  ];
  return links.flatMap(([network, title, url]) => (url ? { network, title, url } : []));
};
