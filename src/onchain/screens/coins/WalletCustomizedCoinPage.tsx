/*
 * A token is looked up by the contract address that the user enters and then added to the managed
 * tokens. The text is the only state of `Form`: the address is read from it on each render, a
 * readable address enables the query, and the query's answer provides the details, the warning and
 * the token for the button. `add` sends the address from that answer, not the typed text, and
 * leaves the page if the update is accepted.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { FormField } from '@/component/form/FormField';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { FormScroll } from '@/component/page/FormScroll';
import { PageFooter } from '@/component/page/PageFooter';
import { ParamsList } from '@/component/row/ParamsList';
import { useQuery } from '@/network/query/useQuery';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { readAddress } from '@/onchain/address';
import { backToWalletCoinList } from '@/onchain/backTo';
import { WalletParseErrorUtils } from '@/onchain/errors';
import { managedTokensLockKey, updateManagedTokenList } from '@/onchain/managedTokens';
import { WalletAccountService } from '@/onchain/requests';
import { TokenName } from '@/onchain/views/token/TokenName';
import { WarningHintView } from '@/onchain/views/WarningHintView';
import { checksumAddress } from '@/wallet/address/ethereum';

/**
 * Error code if there is no token at the address. The app's general text for this code only says that the token can't be used, so
 * the form shows its own.
 */
const unknownTokenCode = '40010300';

/**
 * Adding uses the same update as the page with the switches, with a single token that is not
 * hidden. With another status the form stays open and keeps its text.
 */
const add = async (token_address: string) => {
  const { status } = await updateManagedTokenList([{ token_address, hidden: false }]);
  if (status === 'accepted') backToWalletCoinList();
};

const Form = () => {
  const st = useStr();
  const style = useStyle(styles);
  const [text, setText] = useState('');
  // `undefined` as long as the text can't be read as an address, which keeps the query below
  // disabled while the user is typing.
  const address = readAddress(text);
  const { data, error, isLoading } = useQuery({
    ...WalletAccountService.getTokenBasicInfo(address ?? ''),
    enabled: address !== undefined,
  });
  // Without a readable address there is no token, whatever the query returns, so details of an
  // earlier address can't stay next to a changed text.
  const token = address ? data : undefined;
  // Shares its key with the page that switches tokens on and off, so the button is also disabled
  // during an update from there.
  const isSaving = useBusy(managedTokensLockKey);
  // An empty field, or one with spaces alone, gets no message. A text such as "0x123" is reported
  // without a request. For a readable address, the message depends on the error of the query: the
  // code for an unknown token has its own text, and other errors get the general one.
  const problem = () => {
    if (text.trim() && !address) return st('onchain_no_contract');
    if (!address || !error) return undefined;
    return errorCodeOf(error) === unknownTokenCode
      ? st('onchain_no_token')
      : WalletParseErrorUtils.getErrorMessage(error, st);
  };
  // The button names the token once it is found, so the user sees its symbol before adding it.
  // Until then it has a plain title and is disabled.
  return (
    <>
      <FormScroll contentContainerStyle={style.form}>
        <FormField label={st('onchain_contract')} value={text} onChange={setText} error={problem()} />
        {isLoading && <SkeletonRows count={1} isInset />}
        {token && (
          <View style={style.tokenDetails}>
            <TokenName token={token} />
            <ParamsList
              data={[
                { title: st('word_name'), value: token.name || '--' },
                { title: st('onchain_token_decimals'), value: String(token.decimals ?? '--') },
                { title: st('onchain_contract'), value: checksumAddress(token.token_address) },
              ]}
            />
          </View>
        )}
        {token && (
          // `is_show_alert`: the server warns of this token. Otherwise, a hint says that names can be copied.
          <WarningHintView
            message={st(token.is_show_alert ? 'onchain_token_risky' : 'onchain_token_copies')}
            isRedHighlight={token.is_show_alert}
          />
        )}
      </FormScroll>
      <PageFooter>
        <PrimaryButton
          title={token ? st('onchain_add_name', { name: token.symbol }) : st('word_add')}
          isDisabled={!token || isSaving}
          onPress={() => token && add(token.token_address)}
        />
      </PageFooter>
    </>
  );
};

/** Adds a token by its contract, as copies can have the same name. */
export default function WalletCustomizedCoinPage() {
  const st = useStr();
  return (
    <SignedInPage title={st('onchain_add_token')}>
      <Form />
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  form: { gap: 16, padding: 16 },
  tokenDetails: { gap: 8, padding: 16, borderRadius: corner.card, borderWidth: 1, borderColor: t.divider },
}));
