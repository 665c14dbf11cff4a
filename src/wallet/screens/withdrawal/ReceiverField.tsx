import { useStr } from '@/base/texts/translate';
import { FormField } from '@/component/form/FormField';
import type { WithdrawForm } from './useWithdrawForm';

/** UID of the receiver. It is looked up when the field loses focus. */
export const ReceiverField = ({ form }: { form: WithdrawForm }) => {
  const st = useStr();
  return (
    <FormField
      label={st('address_add_uid')}
      value={form.to.uid ?? ''}
      onChange={form.enterUid}
      onBlur={form.lookUpReceiver}
      // For internal transfers, this is the error of the UID.
      error={form.problems.address}
      hint={st('withdraw_receiver_hint')}
      inputMode="numeric"
    />
  );
};
