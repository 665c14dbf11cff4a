import { named } from '@/network/named';

/** The kinds of income that the futures account's own records name. No page asks for one of them alone yet. */
export const FutureIncomeType = named(
  'TRANSFER',
  'WELCOME_BONUS',
  'REALIZED_PNL',
  'FUNDING_FEE',
  'COMMISSION',
  'INSURANCE_CLEAR',
);
