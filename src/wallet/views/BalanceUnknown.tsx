import { useStr } from '@/base/texts/translate';
import { MissingDataNotice } from '@/component/form/MissingDataNotice';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';

/** Notice in a form that waits for the spot balance. */
export const BalanceUnknown = () => (
  <MissingDataNotice text={useStr()('balance_unknown')} onRetry={RefreshBalancesFull} />
);
