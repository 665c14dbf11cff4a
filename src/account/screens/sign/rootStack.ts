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

/**
 * Leaves all pages but the first one, after a sign-in. Whoever has left the sign pages while it went on stays where they
 * are.
 */
export const popToRoot = () => {
  if (!navigationContainerRef.isReady()) return;
  const state = navigationContainerRef.getRootState();
  if (state?.routes.some(({ name }) => signPages.has(name)))
    navigationContainerRef.dispatch(StackActions.popToTop());
};
