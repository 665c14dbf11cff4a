// Simulates the search for on-chain tokens.

import type { PublicRequestContext } from '../../exchange/services/authenticatedRoute';
import { type ChainToken, chainTokens } from '../tokens';
import { watchlistFor } from '../traders/follows';
import { traderToWire } from '../traders/people';
import { traders } from '../traders/traders';
import { chainContextOf } from '../view';
import { bestOf, mostTradedTokens } from './lists';
import { rankedToWire, tokenSummary } from './ranked';

const maxResults = 30;

/** Finds tokens by symbol, name or address. Results that start with the keyword come first. */
const findTokens = (keyword: string): ChainToken[] => {
  const word = keyword.trim().toLowerCase();
  const matchPosition = ({ symbol, name, address }: ChainToken) =>
    address === word ? 0 : `${symbol} ${name}`.toLowerCase().indexOf(word);
  return chainTokens
    .map((token) => ({ token, position: matchPosition(token) }))
    .filter(({ position }) => position >= 0)
    .toSorted((a, b) => a.position - b.position || a.token.symbol.length - b.token.symbol.length)
    .slice(0, maxResults)
    .map(({ token }) => token);
};

const findWallets = (keyword: string): string[] => {
  const word = keyword.trim().toLowerCase();
  // Every valid address is a wallet, unless it is a token's.
  if (/^0x[\da-f]{40}$/.test(word)) return findTokens(word).length > 0 ? [] : [word];
  return traders
    .filter(({ name = '', x }) => `${name} ${x?.username ?? ''}`.toLowerCase().includes(word))
    .map(({ address }) => address);
};

/** The search names the address differently than the rankings. */
const toSearchResult = (view: ReturnType<typeof chainContextOf>, token: ChainToken) => {
  const { token_address: address, ...others } = rankedToWire(view, token);
  return { address, ...others };
};

/** Finds tokens only. `searches.search` also returns wallets. */
export const searchTokens = (context: PublicRequestContext) => {
  const view = chainContextOf(context);
  return { tokens: findTokens(context.query.keyword ?? '').map((token) => tokenSummary(view, token)) };
};

/** Routes of the search page: results, and suggestions before the user types. */
export const searches = {
  search: (context: PublicRequestContext) => {
    const view = chainContextOf(context);
    const { wallets } = watchlistFor(context.world, context.userId);
    const { keyword = '' } = context.query;
    return {
      tokens: findTokens(keyword).map((token) => toSearchResult(view, token)),
      wallets: findWallets(keyword).map((wallet) => traderToWire(view, wallet, wallets.has(wallet))),
    };
  },
  search_recommend: (context: PublicRequestContext) => {
    const view = chainContextOf(context);
    return {
      hot_tokens: mostTradedTokens(view, 8).map((token) => rankedToWire(view, token)),
      top_kols: bestOf(context, view, 'kol', 6),
    };
  },
};
