import type {
  CommonNavigationAction,
  NavigationAction,
  Router,
  StackNavigationState,
} from '@react-navigation/native';
import type { MainRouterName } from '@/base/route/names';
import { navigateTo, type StackParams } from '@/base/route/navigation';
import { isRecord } from '@/network/values';

/** Private pages that guests can't open: the sign-in page opens instead. Others show a sign-in button: see `SignedInPage`. */
const pages: MainRouterName[] = ['Deposit', 'dwHistory', 'withdraw', 'MyWalletPage', 'FundAllTransactions'];
export const needLoginPages: readonly string[] = pages;

type State = StackNavigationState<StackParams>;

/** The page that an action opens. Undefined for other actions. */
export const targetOf = ({ payload }: NavigationAction): string | undefined =>
  payload && 'name' in payload && typeof payload.name === 'string' ? payload.name : undefined;

/** Opens the sign-in page, which then continues to the requested page. */
const signInFor = (name: string, { payload, source }: NavigationAction): CommonNavigationAction => {
  const params = payload && 'params' in payload && isRecord(payload.params) ? payload.params : undefined;
  const signSuccessCallback = () => navigateTo(name, params);
  return { type: 'NAVIGATE', payload: { name: 'SignPageWrapper', params: { signSuccessCallback } }, source };
};

/** Creates a router for the pages, which opens the sign-in page instead of those that require it. */
export const createLoginGate =
  (isSignedIn: () => boolean) =>
  <Action extends NavigationAction>(router: Router<State, Action>): Partial<Router<State, Action>> => ({
    getStateForAction: (state, action, options) => {
      const name = targetOf(action) ?? '';
      const needsSignIn = needLoginPages.includes(name) && !isSignedIn();
      // `signInFor` returns a common action, which all routers accept despite their narrower type.
      const nextAction = needsSignIn ? (signInFor(name, action) as unknown as Action) : action;
      return router.getStateForAction(state, nextAction, options);
    },
  });
