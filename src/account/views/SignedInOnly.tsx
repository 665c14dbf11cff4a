import type { ReactNode } from 'react';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { FullScreenLoading } from '@/component/view/LoadingView';
import { useInitializedAccountInfoUserId } from '../state/accountHooks';
import { GotoSignInOrSignUpPage } from '../state/signNavigation';

/** Draws its content for a signed-in user, and for a guest the way to sign in. */
export const SignedInOnly = ({ children }: { children: ReactNode }) => {
  const st = useStr();
  const { userId, isInitialized } = useInitializedAccountInfoUserId();
  if (userId) return children;
  if (!isInitialized) return <FullScreenLoading />;
  return (
    <EmptyComponent
      text={st('identity_signed_out')}
      buttonText={st('login_register_sign_in')}
      onPress={() => GotoSignInOrSignUpPage()}
      style={{ paddingTop: 96, paddingHorizontal: 16 }}
    />
  );
};
