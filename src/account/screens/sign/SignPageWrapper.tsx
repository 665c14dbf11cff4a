import { type RouteProp, useRoute } from '@react-navigation/native';
import type { StackParams } from '@/base/route/navigation';
import { SignInPage } from './SignInPage';

/** The sign-in form, opened directly or instead of a page that requires an account. */
export default function SignPageWrapper() {
  const { params = {} } = useRoute<RouteProp<StackParams, 'SignInV1' | 'SignPageWrapper'>>();
  return <SignInPage key={params.account} params={params} />;
}
