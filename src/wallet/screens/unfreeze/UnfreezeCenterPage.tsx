/*
 * Shows the frozen coins as a page of its own; its `emptyState` also appears above the list once
 * all listed coins are released.
 */
import { SignedInPage } from '@/account/views/SignedInPage';
import { useStr } from '@/base/texts/translate';
import { UnfreezeCenterView } from './UnfreezeCenterView';

/** Lists coins that the exchange has frozen. */
export default function UnfreezeCenterPage() {
  const st = useStr();
  return (
    <SignedInPage title={st('unfreeze_title')}>
      <UnfreezeCenterView emptyState={{ drawing: 'coins', text: st('unfreeze_none') }} />
    </SignedInPage>
  );
}
