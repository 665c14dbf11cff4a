import type {
  CommonNavigationAction,
  NavigationAction,
  Router,
  StackNavigationState,
} from '@react-navigation/native';
import type { StackParams } from '@/base/route/navigation';
import { MainRouterName } from '@/base/route/names';
import { DataReportTool } from '@/network/report/DataReportTool';

/** Pages that show what belongs to a user. */
export const needLoginPages: string[] = [
  MainRouterName.Deposit,
  MainRouterName.dwHistory,
  MainRouterName.withdraw,
  MainRouterName.MyWalletPage,
  MainRouterName.FundAllTransactions,
];

type State = StackNavigationState<StackParams>;

const targetOf = ({ payload }: NavigationAction): string | undefined =>
  payload && 'name' in payload && typeof payload.name === 'string' ? payload.name : undefined;

const signInAction: CommonNavigationAction = {
  type: 'NAVIGATE',
  payload: { name: MainRouterName.SignPageWrapper, params: {} },
};

/** Reports every step through the app, and leads to sign-in where a page needs a user and there is none. */
export const createLoginGate =
  (isSignedIn: () => boolean) =>
  <Action extends NavigationAction>(router: Router<State, Action>): Partial<Router<State, Action>> => ({
    getStateForAction: (state, action, options) => {
      const { source } = action;
      const target = targetOf(action);
      DataReportTool.report('navigate', { source, target });
      const isClosed = target !== undefined && needLoginPages.includes(target) && !isSignedIn();
      // A router takes the common actions beside its own.
      const taken = isClosed ? ({ ...signInAction, source } as unknown as Action) : action;
      return router.getStateForAction(state, taken, options);
    },
  });
