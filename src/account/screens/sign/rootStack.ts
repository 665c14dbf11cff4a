import { StackActions } from '@react-navigation/native';
import { navigationContainerRef } from '@/base/route/navigation';

/** The page that the user sees. */
export const topRouteName = (): string | undefined => {
  if (!navigationContainerRef.isReady()) return undefined;
  const state = navigationContainerRef.getRootState();
  return state?.routes[state.index]?.name;
};

const signPages = new Set([
  'PreSignInPage',
  'PreSignUpPage',
  'SignInV1',
  'SignPageWrapper',
  'SignUp',
  'AssociatedThirdPage',
]);

/** Whether the user has come here from a page for signing in or up. */
export const hasSignPage = () =>
  navigationContainerRef.isReady() &&
  navigationContainerRef.getRootState()?.routes.some(({ name }) => signPages.has(name)) === true;

/**
 * Leaves all pages but the first one, after a sign-in. Whoever has left the sign pages while it went on stays where they
 * are.
 */
export const popToRoot = () => {
  if (hasSignPage()) navigationContainerRef.dispatch(StackActions.popToTop());
};
