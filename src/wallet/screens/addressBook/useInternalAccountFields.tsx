import { useState } from 'react';
import { map } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { FormField } from '@/component/form/FormField';
import { getUserDepositAddress } from '@/wallet/addressBook/getUserDepositAddress';
import { formatInternalAccountTag } from '@/wallet/addressBook/labels';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import type { AddressErrors, AddressFormPart } from './addressFormPart';

/**
 * Form fields to save another user of the exchange as a destination, by UID. Transfers to other users need no chain, but the
 * request requires an open one.
 */
export const useInternalAccountFields = (chains: readonly ChainCoin[]): AddressFormPart => {
  const st = useStr();
  const [uid, setUid] = useState('');
  const [remark, setRemark] = useState('');
  const [errors, showErrors] = useState<AddressErrors>({});
  const chain = chains.find((row) => row.withdraw_enabled && row.deposit_enabled) ?? chains[0];
  return {
    chain,
    showErrors,
    isComplete: uid.trim() !== '',
    findDestination: () =>
      getUserDepositAddress(chain?.currency ?? '', uid.trim()).pipe(
        map((account) => {
          if (!account?.address) return undefined;
          // The account's `tag` is its memo, which identifies the user if several share an address. The saved `tag` is a label.
          const { address, tag: memo = '' } = account;
          return { address, tag: formatInternalAccountTag(remark.trim(), uid), memo };
        }),
      ),
    fields: (
      <>
        <FormField
          label={st('address_add_uid')}
          value={uid}
          onChange={(text) => {
            setUid(text);
            showErrors({ ...errors, destination: undefined });
          }}
          error={errors.destination}
          inputMode="numeric"
        />
        <FormField
          label={st('address_add_remark')}
          value={remark}
          onChange={(text) => {
            setRemark(text);
            showErrors({ ...errors, name: undefined });
          }}
          error={errors.name}
          maxLength={50}
        />
      </>
    ),
  };
};
