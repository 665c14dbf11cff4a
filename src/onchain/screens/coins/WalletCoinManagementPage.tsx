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

interface Listed {
  token: NamedToken;
  isShown: boolean;
}

/** The user's tokens and search results, with unsaved changes. */
const useListed = (text: string, changes: ReadonlyMap<string, boolean>) => {
  const own = useQuery(WalletAccountService.getManagedTokenList());
  const others = useTokenSearch(text);
  const known = new Set(own.data?.map(({ token_address }) => token_address));
  const withChange = (token: NamedToken, isShown: boolean): Listed => ({
    token,
    isShown: changes.get(token.token_address) ?? isShown,
  });
  return {
    own,
    isWaiting: others.isWaiting,
    mine: own.data
      ?.filter((token) => matchesToken(token, text))
      .map((token) => withChange(token, !token.hidden)),
    others: (own.data && others.data ? others.data : [])
      .filter(({ token_address }) => !known.has(token_address))
      .map((token) => withChange(token, false)),
  };
};

const Tokens = () => {
  const st = useStr();
  const style = useStyle(styles);
  const [text, setText] = useState('');
  const [changes, setChanges] = useState<ReadonlyMap<string, boolean>>(new Map());
  const { own, mine, others, isWaiting } = useListed(text, changes);
  const [isSaved, setSaved] = useState(false);
  const isSaving = useBusy(managedTokensLockKey);
  const save = async () => {
    const tokens = Array.from(changes, ([token_address, isShown]) => ({ token_address, hidden: !isShown }));
    const { end } = await updateManagedTokenList(tokens);
    if (end === 'accepted') setSaved(true);
  };
  useConfirmLeave(changes.size > 0 && !isSaved, {
    title: st('onchain_manage_leave'),
    content: st('onchain_manage_leave_text'),
    stay: st('onchain_manage_leave_not'),
  });
  // Waits until `isSaved` has turned off the confirmation for leaving the page.
  useEffect(() => {
    if (isSaved) backToWalletCoinList();
  }, [isSaved]);
  const changeVisibility = ({ token_address }: NamedToken, isShown: boolean, wasShown: boolean) => {
    const next = new Map(changes);
    if (isShown === wasShown) next.delete(token_address);
    else next.set(token_address, isShown);
    setChanges(next);
  };
  const wasShown = (address: string) =>
    own.data?.some(({ token_address, hidden }) => token_address === address && !hidden) ?? false;
  const renderEmpty = () => {
    if (!own.data && own.isError)
      return <InlineRetry error={own.error} onRetry={own.refetch} style={style.renderEmpty} />;
    if (!own.data || isWaiting) return <SkeletonRows />;
    return <EmptyComponent drawing="search" text={st('onchain_search_none')} style={style.renderEmpty} />;
  };
  const sections = [
    { key: 'mine', title: st('onchain_your_tokens'), data: mine ?? [] },
    { key: 'others', title: st('onchain_more_tokens'), data: others },
  ].filter(({ data }) => data.length);
  return (
    <>
      <CoinSearchHeader
        hint={st('trade_wallet_coin_search')}
        text={text}
        onChange={setText}
        kept={searchHistories.management}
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
        renderItem={({ item: { token, isShown } }) => (
          <View style={style.row}>
            <TokenName token={token} />
            <VelkorSwitch
              aria-label={st('onchain_show_token', { name: token.symbol })}
              value={isShown}
              // Some tokens are always listed.
              disabled={WALLET_FIXED_TOKEN_LIST.includes(token.token_address) || isSaving}
              onValueChange={(isOn) => changeVisibility(token, isOn, wasShown(token.token_address))}
            />
          </View>
        )}
        ListEmptyComponent={renderEmpty()}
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
  renderEmpty: { paddingVertical: 64, paddingHorizontal: 16 },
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
