import { useState } from 'react';
import { AccountType } from '@/account/client/AccountType';
import { useAccountInfo } from '@/account/state/accountHooks';
import { findAddress } from '@/account/state/displayAccount';
import { useParams } from '@/base/route/useParams';
import { BindForm } from './BindForm';
import { BoundAccount } from './BoundAccount';

/** Binds the account's second address (email or phone number), or unbinds it. */
export default function AccountBindPage() {
  const params = useParams('AccountBindPage') ?? {};
  const bindType = params.bindType === AccountType.phoneNumber ? AccountType.phoneNumber : AccountType.email;
  const { accounts = [], userId } = useAccountInfo();
  const email = findAddress(accounts, AccountType.email);
  const phone = findAddress(accounts, AccountType.phoneNumber);
  // Selects the same address as `findAddress`, but returns its record.
  const boundAccount = accounts.findLast(({ account_type }) => account_type === bindType);
  // Keep the initial mode while the page closes after a change.
  const [initial, setInitial] = useState({ userId, bindType, boundAccount });
  if (initial.userId !== userId || initial.bindType !== bindType)
    setInitial({ userId, bindType, boundAccount });
  if (!initial.boundAccount)
    return <BindForm key={bindType} bindType={bindType} phone={phone} email={email} />;
  // The address of the sign-up can't be unbound, and neither can the only one.
  const isMaster = accounts.length < 2 || initial.boundAccount.account_info_tag === 'master';
  return <BoundAccount bindType={bindType} phone={phone} email={email} isMaster={isMaster} />;
}
