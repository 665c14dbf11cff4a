import { useState } from 'react';
import { AccountType } from '@/account/client/AccountType';
import { useAccountInfo } from '@/account/state/accountHooks';
import { findAccount } from '@/account/state/displayAccount';
import { useParams } from '@/base/route/useParams';
import { BindForm } from './BindForm';
import { BoundAccount } from './BoundAccount';

/** Binds the account's second address, or unbinds the one that there is. */
export default function AccountBindPage() {
  const params = useParams('AccountBindPage') ?? {};
  const bindType = params.bindType === AccountType.phoneNumber ? AccountType.phoneNumber : AccountType.email;
  const { accounts = [], userId } = useAccountInfo();
  const email = findAccount(accounts, AccountType.email);
  const phone = findAccount(accounts, AccountType.phoneNumber);
  const bound = accounts.findLast(({ account_type }) => account_type === bindType);
  // What the page is for stays as it was while it closes after its work.
  const [first, setFirst] = useState({ userId, bindType, bound });
  if (first.userId !== userId || first.bindType !== bindType) setFirst({ userId, bindType, bound });
  if (!first.bound) return <BindForm key={bindType} bindType={bindType} phone={phone} email={email} />;
  const isMaster = accounts.length < 2 || first.bound.account_info_tag === 'master';
  return <BoundAccount bindType={bindType} phone={phone} email={email} isMaster={isMaster} />;
}
