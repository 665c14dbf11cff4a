import { StackActions } from '@react-navigation/native';
import { navigationContainerRef } from '@/base/route/navigation';
import type { ParamsOf } from '@/base/route/params';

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

/** The pages from the first one for signing in or up to the one in front. */
const pagesSince = () => {
  const routes = (navigationContainerRef.isReady() && navigationContainerRef.getRootState()?.routes) || [];
  const first = routes.findIndex(({ name }) => signPages.has(name));
  return first < 0 ? [] : routes.slice(first);
};
const openSince = (): number => pagesSince().length;

/** Whether the user has come here from a page for signing in or up. */
export const hasSignPage = () => openSince() > 0;

/**
 * After a sign-in, brings the user back to the page that has asked for it, which is still as it was. Gives false for those
 * who have left the sign pages while it went on: they stay where they are.
 */
export const leaveSignPages = (): boolean => {
  const count = openSince();
  if (count) navigationContainerRef.dispatch(StackActions.pop(count));
  return count > 0;
};

/** The same after a sign-in in another tab of the browser; who was about to do something goes on with it. */
export const returnFromSignIn = () => {
  const asked = pagesSince().map(({ params }) => (params as ParamsOf<'PreSignInPage'>)?.signSuccessCallback);
  if (leaveSignPages()) asked.findLast((goOn) => goOn !== undefined)?.();
};
