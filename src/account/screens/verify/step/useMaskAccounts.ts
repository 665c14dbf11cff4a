import { AccountType } from '@/account/client/AccountType';
import type { StepAccount } from '@/account/verification/StepRequest';

const valueOf = (accounts: StepAccount[] | undefined, type: string) =>
  accounts?.findLast(({ account_type }) => account_type === type)?.account_value ?? '';

/** The phone number and the e-mail address to which a step's codes go, as the server shows them. */
export const useMaskAccounts = (accounts?: StepAccount[]): [phone: string, email: string] => [
  valueOf(accounts, AccountType.phoneNumber),
  valueOf(accounts, AccountType.email),
];
