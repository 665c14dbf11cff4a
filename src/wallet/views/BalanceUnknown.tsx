import { useStr } from '@/base/texts/translate';
import { WhyWaiting } from '@/component/form/WhyWaiting';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';

/** Says in a form that it waits for the balance of the spot account. */
export const BalanceUnknown = () => (
  <WhyWaiting text={useStr()('balance_unknown')} onRetry={RefreshBalancesFull} />
);
