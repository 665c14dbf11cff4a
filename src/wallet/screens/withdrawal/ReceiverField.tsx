import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { FormField } from '@/component/form/FormField';
import type { WithdrawForm } from './useWithdrawForm';

/** UID of the recipient. It is looked up when the field loses focus, as a partial UID can belong to another user. */
export const ReceiverField = ({ form }: { form: WithdrawForm }) => {
  const st = useStr();
  const { uid: requestedUid = '' } = form.to;
  const [uid, setUid] = useState(requestedUid);
  return (
    <FormField
      label={st('address_add_uid')}
      value={uid}
      onChange={setUid}
      onBlur={() => form.setDestination({ address: '', memo: '', uid: uid.trim() })}
      // For internal transfers, this is the error of the UID.
      error={uid.trim() === requestedUid ? form.problems.address : undefined}
      hint={st('withdraw_receiver_hint')}
      inputMode="numeric"
    />
  );
};
