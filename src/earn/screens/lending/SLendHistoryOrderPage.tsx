import { SignedInPage } from '@/account/views/SignedInPage';
import { useStr } from '@/base/texts/translate';
import { SLendOrderPage } from './SLendOrderPage';

/** The user's past loans with coins as collateral (`SLend`: structured lending). */
export default function SLendHistoryOrderPage() {
  return (
    <SignedInPage title={useStr()('structured_lend_history_title')}>
      <SLendOrderPage orderStatus="history" />
    </SignedInPage>
  );
}
