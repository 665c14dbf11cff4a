import { CommonActions, type NavigationAction, StackActions } from '@react-navigation/native';
import type { MainRouterName } from '@/base/route/names';
import { navigateTo } from '@/base/route/navigation';
import { accountInfo } from './accountInfo';

/** What the ways to sign-in need of a navigation object; the root one has it as well. */
export interface SignNavigation {
  dispatch: (action: NavigationAction) => void;
  getState: () => { index?: number; routes: readonly { name: string }[] } | undefined;
}

interface SignParams {
  /** The page that the user came from, and goes back to. */
  from?: string;
  [name: string]: unknown;
}

interface Options {
  navigation?: SignNavigation;
  params?: SignParams;
  /** Straight to the form, past the page with all ways to sign in. */
  isDirect?: boolean;
  action?: 'navigate' | 'push' | 'replace';
}

const getTopRouteName = (navigation: SignNavigation) => {
  const state = navigation.getState();
  return state?.routes[state.index ?? state.routes.length - 1]?.name;
};

const actions = { ...StackActions, navigate: CommonActions.navigate };

const open = (name: MainRouterName, { navigation, params, action = 'navigate' }: Options) => {
  if (navigation) {
    const from = params?.from ?? getTopRouteName(navigation);
    navigation.dispatch(actions[action](name, { ...params, from }));
  } else navigateTo(name, params);
};

export const GotoSignUpPage = (options: Options) =>
  open(options.isDirect ? 'SignUp' : 'PreSignUpPage', options);

export const GotoSignPage = (options: Options = {}) =>
  open(options.isDirect ? 'SignInV1' : 'PreSignInPage', options);

/** Browsers remember that somebody has, and not who. */
const hasSignedInBefore = () => {
  const { previousAccounts, isSavedPrevious } = accountInfo.read();
  return Boolean(previousAccounts?.length || isSavedPrevious);
};

/** Sign-in where somebody has signed in on this phone before, else sign-up. */
export const GotoSignInOrSignUpPage = (
  navigation?: SignNavigation,
  params?: SignParams,
  hasPreviousAccounts = hasSignedInBefore(),
) => (hasPreviousAccounts ? GotoSignPage : GotoSignUpPage)({ navigation, params });
