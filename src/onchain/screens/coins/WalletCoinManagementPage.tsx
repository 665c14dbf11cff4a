/*
 * Tokens the user already manages and tokens found by search are listed here with a switch for
 * each row's visibility. The switches don't write anything at once: `Tokens` gathers the
 * differences from the saved state in `changes`, and `useTokenLists` lays them over the loaded
 * data, so that the rows display the pending choice. Saving sends these differences in one update.
 * An accepted update sets `isSaved`, which first turns off the confirmation for leaving and then,
 * in an effect, returns to the coin list.
 */
import Plus from 'lucide-react-native/icons/plus';
import { useEffect, useState } from 'react';
import { SectionList, Text, View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { useConfirmLeave } from '@/community/views/useConfirmLeave';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VelkorSwitch } from '@/component/choice/VelkorSwitch';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { PageFooter } from '@/component/page/PageFooter';
import { useQuery } from '@/network/query/useQuery';
import { backToWalletCoinList } from '@/onchain/backTo';
import { managedTokensLockKey, updateManagedTokenList } from '@/onchain/managedTokens';
import { WALLET_FIXED_TOKEN_LIST } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { searchHistories } from '@/onchain/search/searchHistories';
import { matchesToken, useTokenSearch } from '@/onchain/search/tokenSearch';
import { CoinSearchHeader } from '@/onchain/views/CoinSearchHeader';
import { type NamedToken, TokenName } from '@/onchain/views/token/TokenName';

interface ListedToken {
  token: NamedToken;
  /**
   * State that the switch displays: the unsaved change if there is one, otherwise the saved state.
   */
  isVisible: boolean;
}

/**
 * The user's tokens, and others that match the search text, or popular ones without a text. `changes`: unsaved visibility by
 * address.
 */
const useTokenLists = (text: string, changes: ReadonlyMap<string, boolean>) => {
  const ownQuery = useQuery(WalletAccountService.getManagedTokenList());
  const searchQuery = useTokenSearch(text);
  // While the user's tokens aren't loaded, this set is empty and can't filter out duplicates, so
  // `otherTokens` also checks `ownQuery.data`.
  const listedAddresses = new Set(ownQuery.data?.map(({ token_address }) => token_address));
  // `??` lets an unsaved `false` win over a saved `true`. Without an entry in `changes`, the
  // passed visibility stays.
  const withChange = (token: NamedToken, isVisible: boolean): ListedToken => ({
    token,
    isVisible: changes.get(token.token_address) ?? isVisible,
  });
  return {
    ownQuery,
    searchQuery,
    ownTokens: ownQuery.data
      ?.filter((token) => matchesToken(token, text))
      .map((token) => withChange(token, !token.hidden)),
    // Empty until the user's own tokens are loaded, as search results can contain them, too.
    otherTokens: (ownQuery.data && searchQuery.data ? searchQuery.data : [])
      .filter(({ token_address }) => !listedAddresses.has(token_address))
      .map((token) => withChange(token, false)),
  };
};

const Tokens = () => {
  const st = useStr();
  const style = useStyle(styles);
  const [text, setText] = useState('');
  // Holds just the tokens whose switch differs from the saved state, so its size tells whether
  // there is something to save. The map is replaced and not mutated, as React skips the update if
  // it gets the same object.
  const [changes, setChanges] = useState<ReadonlyMap<string, boolean>>(new Map());
  const { ownQuery, searchQuery, ownTokens, otherTokens } = useTokenLists(text, changes);
  const [isSaved, setSaved] = useState(false);
  // The page for adding a token by contract uses the same key. While it is busy, the switches and
  // the save button are disabled, so that `changes` can't drift from what is being sent.
  const isSaving = useBusy(managedTokensLockKey);
  // The update speaks of `hidden`, the opposite of the switch: an entry that maps a token to
  // `false` is sent with `hidden: true`. Tokens without a change are left out.
  const save = async () => {
    const tokens = Array.from(changes, ([token_address, isVisible]) => ({
      token_address,
      hidden: !isVisible,
    }));
    // With a status other than `accepted`, `changes` stays as it is, so the user remains on the
    // page and can press the button again.
    const { status } = await updateManagedTokenList(tokens);
    if (status === 'accepted') setSaved(true);
  };
  useConfirmLeave(changes.size > 0 && !isSaved, {
    title: st('onchain_manage_leave'),
    stay: st('onchain_manage_leave_not'),
  });
  // Waits until `isSaved` has turned off the confirmation for leaving the page.
  useEffect(() => {
    // The effect also runs after the first render, when `isSaved` is still false and nothing may
    // happen.
    if (isSaved) backToWalletCoinList();
  }, [isSaved]);
  // A token that isn't in the user's list counts as not visible, which matches the `false` that
  // `otherTokens` start with. The two defaults must agree, or switching such a token on and off
  // again would leave an entry in `changes`.
  const isSavedAsVisible = (address: string) =>
    ownQuery.data?.some(({ token_address, hidden }) => token_address === address && !hidden) ?? false;
  // For a token saved as visible, switching it off stores `false`, and switching it on again
  // removes the entry. If it was the last one, the footer with the save button disappears and
  // leaving needs no confirmation.
  const changeVisibility = ({ token_address }: NamedToken, isVisible: boolean) => {
    const nextChanges = new Map(changes);
    // Switching a token back leaves nothing to save for it.
    if (isVisible === isSavedAsVisible(token_address)) nextChanges.delete(token_address);
    else nextChanges.set(token_address, isVisible);
    setChanges(nextChanges);
  };
  // The order of the checks matters. Without the user's tokens nothing can be listed, so their
  // error comes first, then waiting for either query, then an error of the search. What is left is
  // a search without results. An error is passed over if there is still data to display.
  const emptyState = () => {
    if (!ownQuery.data && ownQuery.isError)
      return <InlineRetry error={ownQuery.error} onRetry={ownQuery.refetch} style={style.empty} />;
    if (!ownQuery.data || searchQuery.isWaiting) return <SkeletonRows />;
    if (!searchQuery.data && searchQuery.isError)
      return <InlineRetry error={searchQuery.error} onRetry={searchQuery.refetch} style={style.empty} />;
    return <EmptyComponent drawing="search" text={st('onchain_search_none')} style={style.empty} />;
  };
  // Sections without rows are removed, as `SectionList` would display their headings and wouldn't
  // count itself as empty, so `emptyState` would not appear.
  const sections = [
    { key: 'mine', title: st('onchain_your_tokens'), data: ownTokens ?? [] },
    { key: 'others', title: st('onchain_more_tokens'), data: otherTokens },
  ].filter(({ data }) => data.length);
  return (
    <>
      <CoinSearchHeader
        hint={st('trade_wallet_coin_search')}
        text={text}
        onChange={setText}
        searches={searchHistories.management}
      />
      <SectionList
        style={style.list}
        sections={sections}
        stickySectionHeadersEnabled={false}
        keyboardShouldPersistTaps="handled"
        keyExtractor={({ token }) => token.token_address}
        renderSectionHeader={({ section }) => (
          <Text role="heading" style={style.title}>
            {section.title}
          </Text>
        )}
        renderItem={({ item: { token, isVisible } }) => (
          <View style={style.row}>
            <TokenName token={token} />
            <VelkorSwitch
              aria-label={st('onchain_show_token', { name: token.symbol })}
              value={isVisible}
              // Some tokens are always listed.
              disabled={WALLET_FIXED_TOKEN_LIST.includes(token.token_address) || isSaving}
              onValueChange={(isOn) => changeVisibility(token, isOn)}
            />
          </View>
        )}
        ListEmptyComponent={emptyState()}
        ListFooterComponent={
          <TouchableOpacity onPress={() => navigate('WalletCustomizedCoinPage')} style={style.add}>
            <AddIcon />
            <Text style={style.addText}>{st('onchain_add_token')}</Text>
          </TouchableOpacity>
        }
      />
      {changes.size > 0 && (
        <PageFooter>
          <PrimaryButton title={st('word_save')} isDisabled={isSaving} onPress={save} />
        </PageFooter>
      )}
    </>
  );
};

/**
 * A component of its own, as the icon takes its color as a property and not from a style sheet,
 * and the theme has to be read with a hook.
 */
const AddIcon = () => <Plus size={20} color={useTheme().accent} />;

/** Selects the tokens in the user's list. */
export default function WalletCoinManagementPage() {
  const st = useStr();
  return (
    <SignedInPage title={st('onchain_manage_title')}>
      <Tokens />
    </SignedInPage>
  );
}

/**
 * `list` fills the space that the search header and the footer leave, so the save button stays
 * below the scrolling rows.
 */
const styles = createStyles((t) => ({
  list: { flex: 1 },
  title: {
    paddingHorizontal: 16,
    paddingTop: 16,
    paddingBottom: 4,
    ...font.body,
    fontWeight: '600',
    color: t.secondary,
  },
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  empty: { paddingVertical: 64, paddingHorizontal: 16 },
  add: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    margin: 16,
    borderRadius: corner.control,
    borderWidth: 1,
    borderColor: t.frame,
  },
  addText: { ...font.body, fontWeight: '600', color: t.accent },
}));
