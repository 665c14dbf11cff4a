import { Fragment, type ReactNode } from 'react';
import { useInitializedAccountInfoUserId } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { FullScreenLoading } from '@/component/loading/LoadingView';
import { SignInUpView } from './SignInUpView';

/** Renders its content for signed-in users, and a sign-in button for guests. Mounts anew when the user changes. */
export const SignedInOnly = ({ children }: { children: ReactNode }) => {
  const st = useStr();
  const { userId, isInitialized } = useInitializedAccountInfoUserId();
  if (userId) return <Fragment key={userId}>{children}</Fragment>;
  if (!isInitialized) return <FullScreenLoading />;
  return <SignInUpView text={st('identity_signed_out')} style={{ paddingTop: 96, paddingHorizontal: 16 }} />;
};
