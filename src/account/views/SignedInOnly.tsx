import { Fragment, type ReactNode } from 'react';
import { useInitializedAccountInfoUserId } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { FullScreenLoading } from '@/component/loading/LoadingView';
import { SignInUpView } from './SignInUpView';

/** Draws its content for a signed-in user, anew for each one, and for a guest the way to sign in. */
export const SignedInOnly = ({ children }: { children: ReactNode }) => {
  const st = useStr();
  const { userId, isInitialized } = useInitializedAccountInfoUserId();
  if (userId) return <Fragment key={userId}>{children}</Fragment>;
  if (!isInitialized) return <FullScreenLoading />;
  return <SignInUpView text={st('identity_signed_out')} style={{ paddingTop: 96, paddingHorizontal: 16 }} />;
};
