import { useAccountInfoUserId } from '@/account/state/accountHooks';
import type { SignNavigation } from '@/account/state/signNavigation';
import { askToSignIn } from './askToSignIn';

/** Whether somebody is signed in, and the sheet that asks a guest to. */
export const useLoginRegisterSheet = (
  navigation: SignNavigation,
  route: { name: string },
  subTitle?: string,
): [isSignedIn: boolean, open: () => void] => [
  Boolean(useAccountInfoUserId()),
  () => askToSignIn(subTitle, { navigation, from: route.name }),
];
