import { useStr } from '@/base/texts/translate';
import { MissingDataNotice } from '@/component/form/MissingDataNotice';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';

/** Says in a form that it waits for the balance of the spot account. */
export const BalanceUnknown = () => (
  <MissingDataNotice text={useStr()('balance_unknown')} onRetry={RefreshBalancesFull} />
);
