import { StackActions } from '@react-navigation/native';
import { navigationContainerRef } from '@/base/route/navigation';
import type { ParamsOf } from '@/base/route/params';

/** Name of the current page. */
export const currentRouteName = (): string | undefined => {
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

/** The first open sign-in page and all pages above it, such as a verification. */
const openSignPages = () => {
  const routes = (navigationContainerRef.isReady() && navigationContainerRef.getRootState()?.routes) || [];
  const firstIndex = routes.findIndex(({ name }) => signPages.has(name));
  return firstIndex < 0 ? [] : routes.slice(firstIndex);
};
const countSignPages = (): number => openSignPages().length;

/** Whether a sign-in page is open. */
export const hasSignPage = () => countSignPages() > 0;

/**
 * Closes all sign-in pages, which returns to the page that required a sign-in. Returns false if the user has already left them.
 */
export const leaveSignPages = (): boolean => {
  const count = countSignPages();
  if (count) navigationContainerRef.dispatch(StackActions.pop(count));
  return count > 0;
};

/** Closes the sign-in pages after a sign-in in another browser tab, and continues the user's action. */
export const returnFromSignIn = () => {
  const callbacks = openSignPages().map(
    ({ params }) => (params as ParamsOf<'PreSignInPage'>)?.signSuccessCallback,
  );
  if (leaveSignPages()) callbacks.findLast((callback) => callback !== undefined)?.();
};
