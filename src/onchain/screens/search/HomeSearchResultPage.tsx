/*
 * Shows search results for a text, or suggestions while the text is empty. The text is trimmed and
 * debounced, and the results are mounted only once the debounced text has caught up with the typed
 * one; until then, placeholder rows are shown. Results and suggestions share the token section,
 * but only results pass it a callback that stores the search. Both scroll in one view, which also
 * drives the button that leads back to the top.
 */
import { useRef } from 'react';
import { ScrollView, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { BackToTopButton } from '@/component/button/BackToTopButton';
import { useBackToTop } from '@/component/button/useBackToTop';
import { useDebounced } from '@/component/form/useDebounced';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { useQuery } from '@/network/query/useQuery';
import type { RankedToken } from '@/onchain/records/rankedTokens';
import { WalletAccountService } from '@/onchain/requests';
import { searchHistories } from '@/onchain/search/searchHistories';
import { WalletFollowCard } from '@/onchain/views/trader/WalletFollowCard';
import { closeKeyboardOnDrag } from '@/platform/page/typing';
import { SearchCoinItem } from './SearchCoinItem';
import { SearchRecommendWallet } from './SearchRecommendWallet';
import { SearchTitle } from './SearchTitle';

interface TokensProps {
  title: string;
  tokens: readonly RankedToken[];
  /**
   * Runs when a token is opened, before the navigation. Suggestions leave it out, as there is no
   * search text to store.
   */
  onOpen?: () => void;
}

/**
 * Without tokens this gives `false`, which React renders as nothing, so no title stands above an
 * empty section.
 */
const Tokens = ({ title, tokens, onOpen }: TokensProps) =>
  tokens.length > 0 && (
    <>
      <SearchTitle>{title}</SearchTitle>
      {tokens.map((token) => (
        <SearchCoinItem key={token.token_address} token={token} onOpen={onOpen} />
      ))}
    </>
  );

/** Popular tokens and traders, shown before the user types. */
const Suggestions = () => {
  const st = useStr();
  const { data: suggestions, isLoading } = useQuery(WalletAccountService.getSearchRecommendList());
  if (isLoading) return <SkeletonRows />;
  // Suggestions are optional, so a failed request leaves the space empty instead of showing an
  // error. A failed search does show one, with a retry.
  if (!suggestions) return null;
  return (
    <>
      <SearchRecommendWallet kols={suggestions.top_kols} />
      <Tokens title={st('onchain_hot')} tokens={suggestions.hot_tokens} />
    </>
  );
};

const SearchResults = ({ text }: { text: string }) => {
  const st = useStr();
  // The text is part of the request, so another text gives another query.
  const { data: results, isLoading, error, refetch } = useQuery(WalletAccountService.queryWalletGlobal(text));
  if (isLoading) return <SkeletonRows />;
  if (!results) return <PageLoadingOrError isLoading={false} error={error} onRetry={refetch} />;
  const { tokens, wallets } = results;
  // Only searches with an opened result are stored.
  const saveSearch = () => searchHistories.discover.add(text);
  // Only an answer without tokens and wallets counts as "nothing found". A failed request has been
  // handled above, so an error can't look like an empty result.
  if (tokens.length + wallets.length === 0)
    return (
      <EmptyComponent drawing="sheet" text={st('onchain_search_nothing', { text })} style={{ padding: 48 }} />
    );
  return (
    <>
      <Tokens title={st('onchain_tokens')} tokens={tokens} onOpen={saveSearch} />
      {wallets.length > 0 && <SearchTitle>{st('onchain_people')}</SearchTitle>}
      {wallets.map((wallet) => (
        <WalletFollowCard key={wallet.wallet_address} wallet={wallet} onOpen={saveSearch} />
      ))}
    </>
  );
};

/** Tokens and traders that match a text, or popular ones without a text. */
export default function HomeSearchResultPage({ text }: { text: string }) {
  // Trimmed before it's compared or debounced: "eth " and "eth" are the same search, and spaces
  // alone count as no text.
  const query = text.trim();
  // After "et" is extended to "eth", this is still "et" for a moment. The two differ, so
  // placeholders replace the results of "et" and no request is sent for each letter. An empty text
  // skips the wait and shows the suggestions at once.
  const debouncedQuery = useDebounced(query);
  // Lets the button scroll this view to the top.
  const page = useRef<ScrollView>(null);
  const [isFarDown, followScroll] = useBackToTop();
  return (
    <View style={{ flex: 1 }}>
      <ScrollView
        ref={page}
        contentContainerStyle={{ paddingBottom: 24 }}
        keyboardShouldPersistTaps="handled"
        {...closeKeyboardOnDrag}
        scrollEventThrottle={100}
        onScroll={followScroll}
      >
        {query === '' && <Suggestions />}
        {query !== '' && (debouncedQuery === query ? <SearchResults text={query} /> : <SkeletonRows />)}
      </ScrollView>
      {isFarDown && <BackToTopButton listRef={page} />}
    </View>
  );
}
