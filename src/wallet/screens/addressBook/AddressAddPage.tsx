import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { EMPTY, switchMap } from 'rxjs';
import { SignedInPage } from '@/account/views/SignedInPage';
import { goBack } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { NamedSwitch } from '@/component/choice/NamedSwitch';
import { ChoiceField } from '@/component/form/ChoiceField';
import { FormError } from '@/component/form/FormError';
import { DraftScope } from '@/component/form/useFieldDraft';
import { FormScroll } from '@/component/page/FormScroll';
import { toast } from '@/component/toast/toast';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { createAddAddressData, refreshAddressBook } from '@/wallet/addressBook/addressBook';
import { useDWCoins } from '@/wallet/coins/chainCoins';
import { chooseCoin } from '@/wallet/screens/withdrawal/chooseCoin';
import { useInitialParams } from '@/wallet/screens/withdrawal/useInitialParams';
import { rejectionText } from '@/wallet/withdrawal/walletErrors';
import type { AddressErrors } from './addressFormPart';
import { TextTabs } from './TextTabs';
import { useChainAddressFields } from './useChainAddressFields';
import { useInternalAccountFields } from './useInternalAccountFields';

/** Fields at which errors of the server are shown, by error code. Other errors are shown below the form. */
const fieldOf: Partial<Record<string, keyof AddressErrors>> = {
  // The receiver isn't accepted.
  '-3004': 'destination',
  // The address isn't accepted.
  '-3010': 'destination',
  // The label isn't accepted.
  '-3011': 'name',
  // The address book already contains the address.
  '-3012': 'destination',
};

const Form = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { bottom } = useSafeAreaInsets();
  const navigation = useNavigation();
  const initial = useInitialParams('AddressAddPage') ?? {};
  const [coins] = useDWCoins();
  const rows = coins ?? [];
  const [coinName, setCoinName] = useState(initial.coin);
  /** The address can be used while only trusted addresses are allowed. */
  const [isTrusted, setTrust] = useState(initial.isTrusted === true);
  const [isSaving, setSaving] = useState(false);
  const [isCoinMissing, setCoinMissing] = useState(false);
  const [problem, setProblem] = useState<string>();
  const chains = rows.filter((row) => row.coinName === coinName);
  const formParts = {
    onchain: useChainAddressFields(chains, initial),
    internal: useInternalAccountFields(chains),
  };
  const [tab, setTab] = useState<keyof typeof formParts>('onchain');
  const { chain, findDestination, fields, showErrors, isComplete } = formParts[tab];

  const save = () => {
    if (!chain) {
      setCoinMissing(true);
      return;
    }
    const { currency, protocol } = chain;
    setSaving(true);
    setProblem(undefined);
    // The entered address, or for an internal account the deposit address of the user with the entered UID.
    findDestination()
      .pipe(
        switchMap((destination) => {
          // Undefined if no user has the entered UID.
          if (destination)
            return createAddAddressData({
              ...destination,
              coinName: chain.coinName,
              currency,
              protocol: protocol.toUpperCase(),
              isTrusted,
            });
          showErrors({ destination: st('withdraw_inner_transfer_uid_invalid') });
          return EMPTY;
        }),
      )
      .subscribe({
        next: () => {
          toast(st('add_address_success'));
          // After a slow response, the user may have left the page already.
          if (navigation.isFocused()) goBack();
        },
        error: (error: unknown) => {
          const text = rejectionText(error, st);
          const field = fieldOf[errorCodeOf(error)];
          if (field) showErrors({ [field]: text });
          else setProblem(text);
        },
      })
      .add(() => {
        setSaving(false);
        // After a lost response, the reloaded address book shows whether the address was saved.
        refreshAddressBook();
      });
  };

  return (
    <>
      <TextTabs
        tabs={{ onchain: st('onchain_address_tab'), internal: st('internal_account_tab') }}
        value={tab}
        onChange={setTab}
      />
      <FormScroll contentContainerStyle={style.content}>
        <ChoiceField
          label={st('word_coin')}
          value={coinName}
          error={isCoinMissing && !chain ? st('select_bindcoin_required') : undefined}
          onPress={() => chooseCoin(rows, setCoinName)}
        />
        <DraftScope
          // Texts that are restored after a reload are stored separately for each coin.
          value={chain?.currency ?? ''}
        >
          {fields}
        </DraftScope>
        <NamedSwitch title={st('address_add_trust')} value={isTrusted} onChange={setTrust} />
        <FormError text={problem} />
      </FormScroll>
      <View style={{ paddingHorizontal: 16, paddingBottom: bottom + 12 }}>
        <VButton
          type={VButtonType.primary}
          text={st('word_save')}
          disabled={!coins || !isComplete}
          loading={isSaving}
          onPress={save}
        />
      </View>
    </>
  );
};

/** Adds an address on a chain, or an internal account, to the address book. */
export default function AddressAddPage() {
  return (
    <SignedInPage title={useStr()('address_add_title')}>
      <Form />
    </SignedInPage>
  );
}

const styles = createStyles(() => ({
  content: { gap: 16, padding: 16 },
}));
