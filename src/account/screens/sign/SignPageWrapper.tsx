import { type RouteProp, useRoute } from '@react-navigation/native';
import type { StackParams } from '@/base/route/navigation';
import { SignInPage } from './SignInPage';

/** The form for signing in, opened directly or in the place of a page that needs an account. */
export default function SignPageWrapper() {
  const { params = {} } = useRoute<RouteProp<StackParams, 'SignInV1' | 'SignPageWrapper'>>();
  return <SignInPage key={params.account} params={params} />;
}
