import { GotoSignPage, GotoSignUpPage, type SignNavigation } from '@/account/state/signNavigation';
import { appSheet, openSheet } from '@/component/sheet/appSheet';
import { LoginRegisterView } from './LoginRegisterView';

interface ReturnOptions {
  navigation?: SignNavigation;
  /** Name of the current page, for sign-in. By default, and always for sign-up, it is read from `navigation`. */
  from?: string;
}

const closeSheetsThen = (callback?: () => void) => () => {
  appSheet.dismissAll();
  callback?.();
};

/** Asks guests to sign in or register. `subTitle`: what they can do afterwards. */
export const askToSignIn = (subTitle?: string, { navigation, from }: ReturnOptions = {}) => {
  openSheet(
    <LoginRegisterView
      subTitle={subTitle}
      onSignIn={closeSheetsThen(() => GotoSignPage({ navigation, params: from ? { from } : undefined }))}
      onRegister={closeSheetsThen(() => GotoSignUpPage({ navigation }))}
      onCancel={closeSheetsThen()}
    />,
  );
};
