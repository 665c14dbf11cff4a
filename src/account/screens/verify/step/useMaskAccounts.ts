import { AccountType } from '@/account/client/AccountType';
import type { StepAccount } from '@/account/verification/StepRequest';

const valueOf = (accounts: StepAccount[] | undefined, type: string) =>
  accounts?.findLast(({ account_type }) => account_type === type)?.account_value ?? '';

/** Masked phone number and e-mail address to which the codes of a step are sent. Empty if the step has none. */
export const useMaskAccounts = (accounts?: StepAccount[]): [phone: string, email: string] => [
  valueOf(accounts, AccountType.phoneNumber),
  valueOf(accounts, AccountType.email),
];
