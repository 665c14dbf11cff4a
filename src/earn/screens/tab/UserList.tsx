import type { ReactNode } from 'react';
import { useAccountInfoInitialized, useIsLogin } from '@/account/state/accountHooks';
import { SignInUpView } from '@/account/views/SignInUpView';
import { useStr } from '@/base/texts/translate';
import { SkeletonPage } from './SkeletonCards';

const guestStyle = { paddingTop: 96, paddingHorizontal: 16 };

/** A list for signed-in users. Guests see a sign-in button, and the list sends no requests. */
export const UserList = ({ children }: { children: ReactNode }) => {
  const st = useStr();
  const isInitialized = useAccountInfoInitialized();
  if (useIsLogin()) return children;
  return isInitialized ? <SignInUpView text={st('no_login_text')} style={guestStyle} /> : <SkeletonPage />;
};
