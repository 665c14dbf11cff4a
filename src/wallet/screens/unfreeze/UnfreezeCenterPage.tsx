import { SignedInPage } from '@/account/views/SignedInPage';
import { useStr } from '@/base/texts/translate';
import { UnfreezeCenterView } from './UnfreezeCenterView';

export default function UnfreezeCenterPage() {
  return (
    <SignedInPage title={useStr()('unfreeze_title')}>
      <UnfreezeCenterView />
    </SignedInPage>
  );
}
