import { useAccountInfo } from '@/account/state/accountHooks';
import { useParams } from '@/base/route/useParams';
import { PageSkeleton } from '@/component/list/PageSkeleton';
import { BindOtpFlow } from './BindOtpFlow';
import { GoogleAuthReset } from './GoogleAuthReset';
import { QuestionResetPage } from './QuestionResetPage';
import type { GoogleAuthParams } from './routes';

/**
 * Binds an authenticator. Guests, and users who already have one, see the ways to reset a lost one instead. The online reset
 * opens this page again with `way: 'reset'`.
 */
export default function GoogleAuthPage() {
  const { way, account }: GoogleAuthParams = useParams('GoogleAuth') ?? {};
  const { isInitialized, userId, accounts = [], otpState } = useAccountInfo();
  if (!isInitialized) return <PageSkeleton />;
  if (way === 'reset') return <QuestionResetPage typed={account} />;
  return userId && otpState !== 'BOUND' ? (
    <BindOtpFlow accounts={accounts} />
  ) : (
    <GoogleAuthReset account={account} />
  );
}
