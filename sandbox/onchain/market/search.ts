import type { Question } from '../../exchange/services/authenticatedRoute';
import { type ChainToken, chainTokens } from '../tokens';
import { watchedBy } from '../traders/follows';
import { traderToWire } from '../traders/people';
import { traders } from '../traders/traders';
import { viewOf } from '../view';
import { bestOf, hottest } from './lists';
import { markedToken, rankedToWire } from './ranked';

const most = 30;

/** By symbol, name or address: what begins with the words comes first. */
const findTokens = (keyword: string): ChainToken[] => {
  const word = keyword.trim().toLowerCase();
  const placeOf = ({ symbol, name, address }: ChainToken) =>
    address === word ? 0 : `${symbol} ${name}`.toLowerCase().indexOf(word);
  return chainTokens
    .map((token) => ({ token, place: placeOf(token) }))
    .filter(({ place }) => place >= 0)
    .toSorted((a, b) => a.place - b.place || a.token.symbol.length - b.token.symbol.length)
    .slice(0, most)
    .map(({ token }) => token);
};

const findWallets = (keyword: string): string[] => {
  const word = keyword.trim().toLowerCase();
  // Every address is a wallet.
  if (/^0x[\da-f]{40}$/.test(word)) return findTokens(word).length > 0 ? [] : [word];
  return traders
    .filter(({ name = '', x }) => `${name} ${x?.username}`.toLowerCase().includes(word))
    .map(({ address }) => address);
};

const listed = (view: ReturnType<typeof viewOf>, token: ChainToken) => {
  const { token_address: address, ...others } = rankedToWire(view, token);
  return { address, ...others };
};

export const searchTokens = (asked: Question) => {
  const view = viewOf(asked);
  return { tokens: findTokens(asked.query.keyword ?? '').map((token) => markedToken(view, token)) };
};

/** What guests find as well. */
export const searches = {
  search: (asked: Question) => {
    const view = viewOf(asked);
    const { wallets } = watchedBy(asked.world, asked.userId);
    const { keyword = '' } = asked.query;
    return {
      tokens: findTokens(keyword).map((token) => listed(view, token)),
      wallets: findWallets(keyword).map((wallet) => traderToWire(view, wallet, wallets.has(wallet))),
    };
  },
  search_recommend: (asked: Question) => {
    const view = viewOf(asked);
    return {
      hot_tokens: hottest(view, 8).map((token) => rankedToWire(view, token)),
      top_kols: bestOf(asked, view, 'kol', 6),
    };
  },
};
