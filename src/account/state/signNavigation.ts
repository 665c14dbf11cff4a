import { CommonActions, type NavigationAction, StackActions } from '@react-navigation/native';
import type { MainRouterName } from '@/base/route/names';
import { navigateTo } from '@/base/route/navigation';
import { accountInfo } from './accountInfo';

/** The part of a navigation object that the functions below need. */
export interface SignNavigation {
  dispatch: (action: NavigationAction) => void;
  getState: () => { index?: number; routes: readonly { name: string }[] } | undefined;
}

interface SignParams {
  /** The previous page. By default, the current one of `navigation`. */
  from?: string;
  [name: string]: unknown;
}

interface Options {
  navigation?: SignNavigation;
  params?: SignParams;
  /** Opens the form directly, without the start page. */
  isDirect?: boolean;
  /** How `navigation` opens the page. Without `navigation`, this has no effect. */
  action?: 'navigate' | 'push' | 'replace';
}

const getTopRouteName = (navigation: SignNavigation) => {
  const state = navigation.getState();
  return state?.routes[state.index ?? state.routes.length - 1]?.name;
};

const actions = { ...StackActions, navigate: CommonActions.navigate };

const openSignPage = (name: MainRouterName, { navigation, params, action = 'navigate' }: Options) => {
  if (navigation) {
    const from = params?.from ?? getTopRouteName(navigation);
    navigation.dispatch(actions[action](name, { ...params, from }));
  } else navigateTo(name, params);
};

export const GotoSignUpPage = (options: Options) =>
  openSignPage(options.isDirect ? 'SignUp' : 'PreSignUpPage', options);

/** Opens sign-in. */
export const GotoSignPage = (options: Options = {}) =>
  openSignPage(options.isDirect ? 'SignInV1' : 'PreSignInPage', options);

/** Browsers don't store the previous accounts, only that there was one. */
const hasSignedInBefore = () => {
  const { previousAccounts, isSavedPrevious } = accountInfo.read();
  return Boolean(previousAccounts?.length || isSavedPrevious);
};

/** Opens sign-in if an account was used on this device before, else sign-up. */
export const GotoSignInOrSignUpPage = (
  navigation?: SignNavigation,
  params?: SignParams,
  hasPreviousAccounts = hasSignedInBefore(),
) => (hasPreviousAccounts ? GotoSignPage : GotoSignUpPage)({ navigation, params });
