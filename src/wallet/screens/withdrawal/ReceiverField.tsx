import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { FormField } from '@/component/form/FormField';
import type { WithdrawForm } from './useWithdrawForm';

/** Names the user who gets the coins. Half a UID is nobody's, or somebody else's: it is looked up when the field is left. */
export const ReceiverField = ({ form }: { form: WithdrawForm }) => {
  const st = useStr();
  const { uid: sought = '' } = form.to;
  const [uid, setUid] = useState(sought);
  return (
    <FormField
      label={st('address_add_uid')}
      value={uid}
      onChange={setUid}
      onBlur={() => form.goTo({ address: '', memo: '', uid: uid.trim() })}
      error={uid.trim() === sought ? form.problems.address : undefined}
      hint={st('withdraw_receiver_hint')}
      inputMode="numeric"
    />
  );
};
