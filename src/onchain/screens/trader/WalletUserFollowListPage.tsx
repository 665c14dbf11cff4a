/*
 * Shows one of up to four lists of wallets, chosen with pills: those the user follows, two kinds
 * of suggestions, and wallets of friends from an external network. `Lists` holds the chosen kind
 * and mounts only the matching component, which loads its own data. The suggestions and the
 * friends share `SuggestedWallets`, which adds a button for following several wallets at once. The
 * friends need a permission first; when the network reports that it has expired, it is cleared
 * from the shared cache. The followed list instead remembers its first result, so that rows don't
 * vanish while the user is working with them.
 */
import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import type { LoadedList } from '@/component/list/useAutoLoadMore';
import { usePagedList } from '@/component/list/usePagedList';
import { useUnpagedList } from '@/component/list/useUnpagedList';
import { PageFooter } from '@/component/page/PageFooter';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import type { Trader } from '@/onchain/records/traders';
import { WalletAccountService } from '@/onchain/requests';
import type { FollowListKind } from '@/onchain/routes';
import { type ListKind, WalletList } from '@/onchain/screens/lists/WalletList';
import { TwitterService } from '@/onchain/service/TwitterService';
import { followWallets, useIsFollowPending } from '@/onchain/trader/followChanges';
import { useFollows } from '@/onchain/trader/follows';
import {
  type SocialPermission,
  TwitterConfig,
  TwitterUtils,
  useSocialPermission,
} from '@/onchain/trader/socialPermission';
import { WalletFollowCard } from '@/onchain/views/trader/WalletFollowCard';
import { ConnectFriends } from './ConnectFriends';

/** `recommended` lists smart-money wallets, `friends` those of people whom the user follows on an external social network. */
const choices = [
  { key: 'followed', title: 'onchain_following' },
  { key: 'recommended', title: 'onchain_people_smart' },
  { key: 'kol', title: 'onchain_people_kol' },
  { key: 'friends', title: 'onchain_people_friends' },
] as const satisfies { key: FollowListKind; title: string }[];
/** The external network is available only if the build has a callback URL for it. */
const availableChoices = choices.filter(
  ({ key }) => key !== 'friends' || TwitterConfig.callback !== undefined,
);
/**
 * Checks against the available choices rather than all of them. A route that asks for `friends` in
 * a build without a callback URL is therefore rejected, and `Lists` falls back to `followed`
 * instead of showing a list that has no pill.
 */
const isKind = (kind: unknown): kind is FollowListKind => availableChoices.some(({ key }) => key === kind);

/**
 * Shared by all lists on this page. It is defined outside the components, so `Row` keeps its
 * identity between renders; a new function each time would make React remount every row.
 */
const wallets: ListKind<Trader> = {
  keyOf: ({ wallet_address }) => wallet_address,
  Row: ({ item }) => <WalletFollowCard wallet={item} />,
};

/** Explains the values in the rows and their period. */
const Period = ({ list }: { list: LoadedList<Trader> }) => {
  const st = useStr();
  const style = useStyle(styles);
  // The heading is left out while the list is loading and when it is empty, as there are no values
  // to explain then.
  return list.listData?.length ? <Text style={style.period}>{st('onchain_trader_profit_title')}</Text> : null;
};

/** Wallets that the user unfollows stay in the list until the page is closed, so that this can be undone. */
const useFollowed = (): LoadedList<Trader> => {
  const list = useUnpagedList(WalletAccountService.getUserFollowList());
  // Snapshot of the first loaded list. It lives as long as the `followed` list is mounted, so
  // choosing another pill and coming back starts with a new one.
  const [initialList, setInitialList] = useState<readonly Trader[]>();
  // Setting state during rendering makes React render again at once, before anything is painted.
  // The check for `!initialList` is what ends this: without it, the component would loop. An empty
  // array is truthy, so an empty first result is kept as a snapshot too.
  if (!initialList && list.listData) setInitialList(list.listData);
  const isNew = ({ wallet_address }: Trader) =>
    !initialList?.some((trader) => trader.wallet_address === wallet_address);
  // The snapshot comes first, then wallets that only a later load contains. With a snapshot of A
  // and B and a reload that returns B and C, the result is A, B, C: A stays although it was
  // unfollowed, and B isn't doubled, which would give two rows the same key. Before the first load
  // `listData` stays undefined, so the list can still tell loading from empty.
  return { ...list, listData: list.listData && [...(initialList ?? []), ...list.listData.filter(isNew)] };
};

const Followed = ({ onFind }: { onFind: () => void }) => {
  const st = useStr();
  const list = useFollowed();
  return (
    <WalletList
      kind={wallets}
      list={list}
      header={<Period list={list} />}
      emptyState={{
        drawing: 'person',
        text: st('future_no_data'),
        buttonText: st('onchain_people_find'),
        onPress: onFind,
      }}
    />
  );
};

/** Suggested wallets, with a button to follow all of them. */
const SuggestedWallets = ({ list }: { list: LoadedList<Trader> }) => {
  const st = useStr();
  const { isWalletFollowed } = useFollows();
  // Derived anew on each render, so the count on the button falls as single wallets are followed.
  // The addresses also form the lock key: `['0xb', '0xc']` becomes '0xb,0xc'. The check for a
  // pending request and the call of `followWallets` must therefore use the same list in the same
  // order, or the button wouldn't be disabled during the request.
  const notFollowed = (list.listData ?? [])
    .filter((wallet) => !isWalletFollowed(wallet))
    .map(({ wallet_address }) => wallet_address);
  // `followWallets` uses the list of addresses as its lock key.
  const isBusy = useIsFollowPending(String(notFollowed));
  // With one wallet left, the button in its own row does the same, so the footer appears from two
  // on.
  return (
    <View style={{ flex: 1 }}>
      <WalletList kind={wallets} list={list} />
      {notFollowed.length > 1 && (
        <PageFooter>
          <PrimaryButton
            title={st('onchain_people_follow_all', { count: notFollowed.length })}
            isDisabled={isBusy}
            onPress={() => void followWallets(notFollowed)}
          />
        </PageFooter>
      )}
    </View>
  );
};

/** Suggestions: smart money, or else experts ("Kol"). */
const Recommended = ({ isSmartMoney }: { isSmartMoney: boolean }) => (
  <SuggestedWallets list={useUnpagedList(TwitterService.getFollowRecommend(isSmartMoney))} />
);

/** Whether the external network no longer grants access. */
const isAccessExpired = (error: unknown) => errorCodeOf(error) === '40010100';

const Friends = ({ permission }: { permission: SocialPermission }) => {
  const list = usePagedList(TwitterService.getFollowTwitter(permission));
  const hasEnded = isAccessExpired(list.error);
  // Clearing the cache changes state outside this component, so it happens in an effect and not
  // during rendering. The effect depends on the boolean and not on the error, so another error
  // object with the same code doesn't run it again.
  useEffect(() => {
    // Without a permission, the page offers to connect the account again.
    if (hasEnded) TwitterUtils.setTwitterOauthInfoCache(undefined);
  }, [hasEnded]);
  return <SuggestedWallets list={list} />;
};

const Lists = () => {
  const { kind: requestedKind } = useParams('WalletUserFollowListPage') ?? {};
  const st = useStr();
  // The route's parameter only sets the first pill. After that the state belongs to the user, and
  // a missing, unknown or unavailable kind becomes `followed`.
  const [kind, setKind] = useState<FollowListKind>(isKind(requestedKind) ? requestedKind : 'followed');
  const permission = useSocialPermission();
  return (
    <>
      <ChoicePills
        choices={availableChoices.map(({ key, title }) => ({ key, title: st(title) }))}
        chosen={kind}
        onChoose={setKind}
      />
      {kind === 'followed' && <Followed onFind={() => setKind('recommended')} />}
      {kind === 'recommended' && <Recommended key={kind} isSmartMoney />}
      {kind === 'kol' && <Recommended key={kind} isSmartMoney={false} />}
      {kind === 'friends' && (permission ? <Friends permission={permission} /> : <ConnectFriends />)}
    </>
  );
};

/** Traders that the user follows, and suggestions. */
export default function WalletUserFollowListPage() {
  return (
    <SignedInPage title={useStr()('onchain_people')}>
      <Lists />
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  period: { paddingHorizontal: 16, paddingTop: 12, ...font.label, color: t.secondary },
}));
