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
  // After binding or unbinding, the page shows the same form until it has closed, although `boundAccount` has changed.
  const [initial, setInitial] = useState({ userId, bindType, boundAccount });
  if (initial.userId !== userId || initial.bindType !== bindType)
    setInitial({ userId, bindType, boundAccount });
  if (!initial.boundAccount)
    return <BindForm key={bindType} bindType={bindType} phone={phone} email={email} />;
  // The server marks the address of the sign-up as "master".
  const isSignUpAddress = initial.boundAccount.account_info_tag === 'master';
  const isRequired = accounts.length < 2 || isSignUpAddress;
  return <BoundAccount bindType={bindType} phone={phone} email={email} isRequired={isRequired} />;
}
