import { GotoSignPage, GotoSignUpPage, type SignNavigation } from '@/account/state/signNavigation';
import { appSheet, openSheet } from '@/component/sheet/appSheet';
import { LoginRegisterView } from './LoginRegisterView';

interface From {
  navigation?: SignNavigation;
  /** The page's name. */
  from?: string;
}

const closing = (goOn?: () => void) => () => {
  appSheet.dismissAll();
  goOn?.();
};

/** Asks a guest to sign in or to register. `subTitle`: what they can do then. */
export const askToSignIn = (subTitle?: string, { navigation, from }: From = {}) => {
  openSheet(
    <LoginRegisterView
      subTitle={subTitle}
      onSignIn={closing(() => GotoSignPage({ navigation, params: from ? { from } : undefined }))}
      onRegister={closing(() => GotoSignUpPage({ navigation }))}
      onCancel={closing()}
    />,
    [400],
  );
};
