import { StackBottomSheetType, useAppSheet } from '@/component/sheet/appSheet';
import { useAccountInfoUserId } from '../state/accountHooks';
import { LoginRegisterView } from './LoginRegisterView';
import { GotoSignPage, GotoSignUpPage, type SignNavigation } from '../state/signNavigation';

export { LoginRegisterView };

/** Whether somebody is signed in, and the sheet that asks a guest to. */
export const useLoginRegisterSheet = (
  navigation: SignNavigation,
  route: { name: string },
  subTitle?: string,
): [isSignedIn: boolean, open: () => void] => {
  const sheet = useAppSheet();
  const userId = useAccountInfoUserId();
  const closing = (goOn?: () => void) => () => {
    sheet.dismissAll();
    goOn?.();
  };
  const open = () =>
    sheet.present(
      StackBottomSheetType.custom,
      <LoginRegisterView
        subTitle={subTitle}
        onSignIn={closing(() => GotoSignPage({ navigation, params: { from: route.name } }))}
        onRegister={closing(() => GotoSignUpPage({ navigation }))}
        onCancel={closing()}
      />,
      [400],
    );
  return [Boolean(userId), open];
};
