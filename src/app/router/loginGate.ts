import type {
  CommonNavigationAction,
  NavigationAction,
  Router,
  StackNavigationState,
} from '@react-navigation/native';
import type { MainRouterName } from '@/base/route/names';
import { navigateTo, type StackParams } from '@/base/route/navigation';
import { isRecord } from '@/network/values';

/** Pages that show what belongs to a user. */
const pages: MainRouterName[] = ['Deposit', 'dwHistory', 'withdraw', 'MyWalletPage', 'FundAllTransactions'];
export const needLoginPages: readonly string[] = pages;

type State = StackNavigationState<StackParams>;

/** The page that a step leads to, where it names one. */
export const targetOf = ({ payload }: NavigationAction): string | undefined =>
  payload && 'name' in payload && typeof payload.name === 'string' ? payload.name : undefined;

/** To sign-in, and from there to the page that was wanted. */
const signInFor = (name: string, { payload, source }: NavigationAction): CommonNavigationAction => {
  const params = payload && 'params' in payload && isRecord(payload.params) ? payload.params : undefined;
  const signSuccessCallback = () => navigateTo(name, params);
  return { type: 'NAVIGATE', payload: { name: 'SignPageWrapper', params: { signSuccessCallback } }, source };
};

/** Leads to sign-in where a page needs a user and there is none. */
export const createLoginGate =
  (isSignedIn: () => boolean) =>
  <Action extends NavigationAction>(router: Router<State, Action>): Partial<Router<State, Action>> => ({
    getStateForAction: (state, action, options) => {
      const name = targetOf(action) ?? '';
      const isClosed = needLoginPages.includes(name) && !isSignedIn();
      // `signInFor` gives a common action, which every router takes, though its type names only its own.
      const taken = isClosed ? (signInFor(name, action) as unknown as Action) : action;
      return router.getStateForAction(state, taken, options);
    },
  });
