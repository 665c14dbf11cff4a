import { useAccountInfoUserId } from '@/account/state/accountHooks';
import type { SignNavigation } from '@/account/state/signNavigation';
import { askToSignIn } from './askToSignIn';

/** Whether the user is signed in, and a function that asks guests to sign in. */
export const useLoginRegisterSheet = (
  navigation: SignNavigation,
  route: { name: string },
  subTitle?: string,
): [isSignedIn: boolean, open: () => void] => [
  Boolean(useAccountInfoUserId()),
  () => askToSignIn(subTitle, { navigation, from: route.name }),
];
