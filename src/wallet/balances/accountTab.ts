import { type NavigationAction, StackActions } from '@react-navigation/native';
import { type Action, actionName, defineSlice, dispatch, isAction } from '@/base/store/store';
import { useSlice } from '@/base/store/useSlice';

const SWITCH_ACCOUNT_TAB = actionName<string | null>('type_switch_account_tab');

const switchAccountTabReduces = (state: string | null = null, action: Action) =>
  isAction(action, SWITCH_ACCOUNT_TAB) ? action.data : state;

const accountTab = defineSlice<string | null>('accountTab', null, switchAccountTabReduces);

/** Account that the assets page is limited to, such as "futures"; null if it shows all accounts. */
export const useAccountTab = (): string | null => useSlice(accountTab);
export const switchAccountTab = (tab: string | null) => dispatch(SWITCH_ACCOUNT_TAB, tab);
export const resetAccountTab = () => switchAccountTab(null);

/** Returns to the assets page, and shows one account there. */
export const navigationToAccountTab = (
  navigation: { dispatch: (action: NavigationAction) => void },
  tab: string,
) => {
  switchAccountTab(tab);
  navigation.dispatch(StackActions.popTo('AccountPageV2'));
};
