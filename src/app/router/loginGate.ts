import type {
  CommonNavigationAction,
  NavigationAction,
  Router,
  StackNavigationState,
} from '@react-navigation/native';
import type { StackParams } from '@/base/route/navigation';
import type { MainRouterName } from '@/base/route/names';

/** Pages that show what belongs to a user. */
const pages: MainRouterName[] = ['Deposit', 'dwHistory', 'withdraw', 'MyWalletPage', 'FundAllTransactions'];
export const needLoginPages: readonly string[] = pages;

type State = StackNavigationState<StackParams>;

/** The page that a step leads to, where it names one. */
export const targetOf = ({ payload }: NavigationAction): string | undefined =>
  payload && 'name' in payload && typeof payload.name === 'string' ? payload.name : undefined;

const signInAction: CommonNavigationAction = {
  type: 'NAVIGATE',
  payload: { name: 'SignPageWrapper', params: {} },
};

/** Leads to sign-in where a page needs a user and there is none. */
export const createLoginGate =
  (isSignedIn: () => boolean) =>
  <Action extends NavigationAction>(router: Router<State, Action>): Partial<Router<State, Action>> => ({
    getStateForAction: (state, action, options) => {
      const isClosed = needLoginPages.includes(targetOf(action) ?? '') && !isSignedIn();
      // A router takes the common actions beside its own.
      const taken = isClosed ? ({ ...signInAction, source: action.source } as unknown as Action) : action;
      return router.getStateForAction(state, taken, options);
    },
  });
