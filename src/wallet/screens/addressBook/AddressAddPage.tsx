import { useNavigation } from '@react-navigation/native';
import ScanLine from 'lucide-react-native/icons/scan-line';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { map, type Observable, of, switchMap } from 'rxjs';
import { SignedInPage } from '@/account/views/SignedInPage';
import { goBack } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { VelkorSwitch } from '@/component/choice/VelkorSwitch';
import { ChoiceField } from '@/component/form/ChoiceField';
import { FormField } from '@/component/form/FormField';
import { toast } from '@/component/toast/toast';
import { FormScroll } from '@/component/view/FormScroll';
import { createAddAddressData, refreshAddressBook } from '../../addressBook/AddressBookUtils';
import { formatInternalAccountTag, plainLabel } from '../../addressBook/labels';
import { getUserDepositAddress } from '../../addressBook/getUserDepositAddress';
import { useDWCoins } from '../../coins/chainCoins';
import { useWithdrawAddressValidCheck } from '../../withdrawal/address';
import { refusalText } from '../../withdrawal/refusalText';
import { chooseChain } from '../withdrawal/ChainChoice';
import { chooseCoin } from '../withdrawal/CoinChoice';
import { scanAddress } from '../withdrawal/scanAddress';
import { useTakenParams } from '../withdrawal/useTakenParams';
import { TagNameInput } from './TagNameInput';
import { TextTabs } from './TextTabs';

const Form = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const navigation = useNavigation();
  const first = useTakenParams('AddressAddPage') ?? {};
  const [rows = []] = useDWCoins();
  const { isLoading: isWaiting, isValid } = useWithdrawAddressValidCheck();
  const [tab, setTab] = useState<'onchain' | 'internal'>('onchain');
  const [coinName, setCoinName] = useState(first.coin);
  const [chosen, setChosen] = useState(first.currency);
  const [address, setAddress] = useState(first.address ?? '');
  const [memo, setMemo] = useState(first.memo ?? '');
  const [label, setLabel] = useState('');
  const [labelError, setLabelError] = useState('');
  const [uid, setUid] = useState('');
  const [remark, setRemark] = useState('');
  const [isWhite, setWhite] = useState(false);
  const [isSaving, setSaving] = useState(false);

  /** A new address has nothing to do with the memo of the last one. */
  const enterAddress = (entered: string) => {
    setAddress(entered);
    setMemo('');
  };

  const chains = rows.filter((row) => row.coinName === coinName);
  const chain = chains.find(({ currency }) => currency === chosen) ?? chains[0];
  const place = address.trim();
  const isWrong = place !== '' && !isWaiting && chain !== undefined && !isValid(place, chain);

  const save = (saving: Observable<boolean>) => {
    setSaving(true);
    saving
      .subscribe({
        next: (isSaved) => {
          if (!isSaved) return;
          refreshAddressBook();
          toast(st('add_address_success'));
          // On a slow line, the user may have gone back already.
          if (navigation.isFocused()) goBack();
        },
        error: (error: unknown) => toast(refusalText(error, st)),
      })
      .add(() => setSaving(false));
  };
  const saveAddress = () => {
    if (!chain) {
      toast(st('select_bindcoin_required'));
      return;
    }
    const { currency, protocol } = chain;
    save(
      createAddAddressData({
        coinName: chain.coinName,
        currency,
        protocol: protocol.toUpperCase(),
        address: place,
        tag: plainLabel(label),
        memo: chain.withdraw_memo ? memo.trim() : '',
        isWhite,
      }),
    );
  };
  const saveAccount = () => {
    if (!coinName) {
      toast(st('select_bindcoin_required'));
      return;
    }
    const row = chains.find((one) => one.withdraw_enabled && one.deposit_enabled) ?? chains[0];
    if (!row) return;
    const { currency, protocol } = row;
    save(
      getUserDepositAddress(currency, uid.trim()).pipe(
        switchMap((found) => {
          if (!found?.address) {
            toast(st('withdraw_inner_transfer_uid_invalid'));
            return of(false);
          }
          return createAddAddressData({
            coinName: row.coinName,
            currency,
            protocol: protocol.toUpperCase(),
            address: found.address,
            tag: formatInternalAccountTag(remark.trim(), uid),
            // On shared addresses it tells the users apart.
            memo: found.tag ?? '',
            isWhite,
          }).pipe(map(Boolean));
        }),
      ),
    );
  };

  const isOnChain = tab === 'onchain';
  const isComplete = isOnChain
    ? place !== '' && label.trim() !== '' && !isWrong && !isWaiting
    : uid.trim() !== '';
  return (
    <>
      <TextTabs
        tabs={{ onchain: st('onchain_address_tab'), internal: st('internal_account_tab') }}
        value={tab}
        onChange={setTab}
      />
      <FormScroll contentContainerStyle={style.content}>
        <ChoiceField
          label={st('address_add_coin')}
          value={coinName}
          onPress={() => chooseCoin(rows, setCoinName)}
        />
        {isOnChain ? (
          <>
            {chain && (
              <ChoiceField
                label={st('deposit_network')}
                value={chain.protocolDisplay}
                onPress={() => chooseChain({ chains, chosen: chain.currency, onChoose: setChosen })}
              />
            )}
            <FormField
              label={st('withdraw_address')}
              value={address}
              onChange={enterAddress}
              error={
                isWrong
                  ? st('withdraw_address_wrong', {
                      coin: chain.display_name,
                      network: chain.protocolDisplay,
                    })
                  : undefined
              }
              button={
                <TouchableOpacity
                  aria-label={st('withdraw_scan')}
                  onPress={() => scanAddress(chain, enterAddress)}
                  style={style.icon}
                >
                  <ScanLine size={20} color={accent} />
                </TouchableOpacity>
              }
            />
            {chain?.withdraw_memo && (
              <FormField
                label={st('withdraw_memo')}
                value={memo}
                onChange={setMemo}
                hint={st('withdraw_memo_hint')}
              />
            )}
            <TagNameInput
              value={label}
              onValueChanged={setLabel}
              error={labelError}
              onError={setLabelError}
            />
          </>
        ) : (
          <>
            <FormField label={st('address_add_uid')} value={uid} onChange={setUid} inputMode="numeric" />
            <FormField label={st('address_add_remark')} value={remark} onChange={setRemark} maxLength={50} />
          </>
        )}
        <View style={style.trust}>
          <View style={style.trustTexts}>
            <Text style={style.trustTitle}>{st('address_add_trust')}</Text>
            <Text style={style.trustText}>{st('address_add_trust_text')}</Text>
          </View>
          <VelkorSwitch aria-label={st('address_add_trust')} value={isWhite} onValueChange={setWhite} />
        </View>
      </FormScroll>
      <View style={{ paddingHorizontal: 16, paddingBottom: bottom + 12 }}>
        <VButton
          type={VButtonType.primary}
          text={st('address_add_save')}
          disabled={!isComplete}
          loading={isSaving}
          onPress={isOnChain ? saveAddress : saveAccount}
        />
      </View>
    </>
  );
};

/** Saves where coins may go: an address on a chain, or another user. */
export default function AddressAddPage() {
  return (
    <SignedInPage title={useStr()('address_add_title')}>
      <Form />
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  content: { gap: 16, padding: 16 },
  icon: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  trust: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  trustTexts: { flex: 1, gap: 2 },
  trustTitle: { fontSize: 14, lineHeight: 20, color: t.accent },
  trustText: { fontSize: 12, lineHeight: 16, color: t.secondary },
}));
