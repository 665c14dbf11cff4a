import ScanLine from 'lucide-react-native/icons/scan-line';
import { useState } from 'react';
import { of } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ChoiceField } from '@/component/form/ChoiceField';
import { FormField } from '@/component/form/FormField';
import { plainLabel } from '@/wallet/addressBook/labels';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { chooseChain } from '@/wallet/screens/withdrawal/chooseChain';
import { scanAddress } from '@/wallet/screens/withdrawal/scanAddress';
import { useWithdrawAddressValidCheck } from '@/wallet/withdrawal/address';
import type { AddressErrors, AddressFormPart } from './addressFormPart';
import { TagNameInput } from './TagNameInput';

/**
 * Form fields to save an address for withdrawals, on one of the coin's chains. The same form can also save another user of the
 * exchange: see `useInternalAccountFields`. `currency` is a coin on one chain, such as "USDT_TRC20".
 */
export const useChainAddressFields = (
  chains: ChainCoin[],
  initial: { currency?: string; address?: string; memo?: string },
): AddressFormPart => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { isLoading: areRulesLoading, problemOf } = useWithdrawAddressValidCheck();
  const [selectedCurrency, setSelectedCurrency] = useState(initial.currency);
  const [address, setAddress] = useState(initial.address ?? '');
  const [memo, setMemo] = useState(initial.memo ?? '');
  /** The user's name for the address. The server calls it `tag`. */
  const [name, setName] = useState('');
  const [errors, showErrors] = useState<AddressErrors>({});

  /** Also clears the memo, which belongs to the previous address. */
  const enterAddress = (entered: string) => {
    setAddress(entered);
    setMemo('');
    showErrors({ ...errors, destination: undefined });
  };
  const chain = chains.find(({ currency }) => currency === selectedCurrency) ?? chains[0];
  const takesMemo = chain !== undefined && chain.withdraw_memo !== false;
  const trimmedAddress = address.trim();
  const problem =
    trimmedAddress !== '' && !areRulesLoading && chain ? problemOf(trimmedAddress, chain) : undefined;

  return {
    chain,
    showErrors,
    isComplete: trimmedAddress !== '' && name.trim() !== '' && problem === undefined && !areRulesLoading,
    // The address is known. It is an observable because `useInternalAccountFields` has to request that of the other user.
    findDestination: () =>
      of({ address: trimmedAddress, tag: plainLabel(name), memo: takesMemo ? memo.trim() : '' }),
    fields: (
      <>
        {chain && (
          <ChoiceField
            label={st('deposit_network')}
            value={chain.protocolDisplay}
            onPress={() => chooseChain({ chains, chosen: chain.currency, onChoose: setSelectedCurrency })}
          />
        )}
        <FormField
          label={st('withdraw_address')}
          value={address}
          onChange={enterAddress}
          error={problem ?? errors.destination}
          button={
            <TouchableOpacity
              aria-label={st('word_scan_a_code')}
              onPress={() => scanAddress(chain, enterAddress)}
              style={style.icon}
            >
              <ScanLine size={20} color={accent} />
            </TouchableOpacity>
          }
        />
        {takesMemo && (
          <FormField
            label={st('withdraw_memo')}
            value={memo}
            onChange={setMemo}
            hint={st('withdraw_memo_hint')}
          />
        )}
        <TagNameInput
          value={name}
          onValueChanged={setName}
          error={errors.name ?? ''}
          onError={(nameError) => showErrors({ ...errors, name: nameError })}
        />
      </>
    ),
  };
};

const styles = createStyles(() => ({
  icon: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
