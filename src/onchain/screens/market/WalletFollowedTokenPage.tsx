/*
 * Shows a signed-in user the tokens they follow, or a grid of suggestions when the reply is marked
 * with `is_recommended`. A single query feeds both cases: `FollowedTokens` splits its result on
 * that flag, so the same tokens never appear as rows and as suggestions at once. Both branches
 * hand the same `list` object to `WalletList`, so loading, errors and refreshing work alike in
 * either case. The query is enabled only while the page is focused.
 */
import { Text, View } from 'react-native';
import { SignedInOnly } from '@/account/views/SignedInOnly';
import { usePageFocused } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PageHeader } from '@/component/page/PageHeader';
import { useQuery } from '@/network/query/useQuery';
import type { RankedToken } from '@/onchain/records/rankedTokens';
import { WalletAccountService } from '@/onchain/requests';
import { type ListKind, WalletList } from '@/onchain/screens/lists/WalletList';
import { DegenBuyInfoView } from './recentBuyers';
import { RecommendTokenItem } from './RecommendTokenItem';
import { SmartMoneySigns } from './SmartMoneyHints';
import { TopCoinItem } from './TopCoinItem';

/**
 * Each row asks for its own buyers through `DegenBuyInfoView`, which checks the visibility of the
 * row by `token_address`, the same value that `keyOf` returns.
 */
const followed: ListKind<RankedToken> = {
  keyOf: ({ token_address }) => token_address,
  Row: ({ item }) => <TopCoinItem token={item} Buyers={DegenBuyInfoView} />,
  rowHeight: 95,
};

const Suggestions = ({ tokens }: { tokens: readonly RankedToken[] }) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.suggestions}>
      <Text style={style.text}>{st('onchain_followed_tokens_offer')}</Text>
      <View style={style.grid}>
        {tokens.map((token) => (
          <RecommendTokenItem key={token.token_address} token={token} />
        ))}
      </View>
    </View>
  );
};

/**
 * One shared array, so that its identity stays the same from render to render.
 */
const noTokens: readonly RankedToken[] = [];

const FollowedTokens = () => {
  const st = useStr();
  const followedQuery = useQuery({
    ...WalletAccountService.getFollowedTokenList(),
    enabled: usePageFocused(),
  });
  const { data, error, isLoading, refetch } = followedQuery;
  // If the user follows no tokens, `followings` contains suggestions, and `is_recommended` is true.
  const suggestions = data?.is_recommended ? data.followings : noTokens;
  // `listData` is undefined until there is data, while an empty array means that the server has
  // answered without followed tokens. A recommended reply with three tokens gives three
  // suggestions and no rows.
  const list = {
    listData: data?.is_recommended ? noTokens : data?.followings,
    error: error ?? undefined,
    refreshing: isLoading,
    // Wrapped so that arguments from the list don't reach `refetch` as options.
    refresh: () => refetch(),
  };
  // A recommended reply without any tokens fails this check too, and gets the list below with its
  // text for no followed tokens.
  if (suggestions.length > 0)
    return (
      // A list without rows, so that the user can pull it down to refresh. The text for empty lists is left out.
      <WalletList
        kind={followed}
        list={list}
        header={<Suggestions tokens={suggestions} />}
        emptyState={{ text: '', showImage: false }}
      />
    );
  return (
    <WalletList
      kind={followed}
      list={list}
      header={list.listData?.length ? <SmartMoneySigns /> : undefined}
      emptyState={st('onchain_followed_tokens_none')}
    />
  );
};

/** Tokens that the user follows, or suggestions if there are none. */
export default function WalletFollowedTokenPage() {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.page}>
      <PageHeader title={st('onchain_followed_tokens')} />
      <SignedInOnly>
        <FollowedTokens />
      </SignedInOnly>
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  suggestions: { gap: 12, paddingHorizontal: 16, paddingTop: 12 },
  text: { ...font.body, color: t.secondary },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
}));
