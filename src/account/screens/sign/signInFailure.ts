import { readFailure } from '@/account/errors/accountFailure';
import { LOCK_ACCOUNT_STR, parseChanceError } from '@/account/errors/parseChanceError';
import { regionRejected, showServiceUnavailableSheet } from '@/account/regions/showServiceUnavailableSheet';
import { AccountLockedSheet as showAccountLocked } from '@/account/screens/verify/AccountLockedSheet';
import { isPasskeyPage } from '@/account/screens/verify/session/codePage';
import { GotoSignPage } from '@/account/state/signNavigation';
import { currentRouteName } from '@/account/state/signPages';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { navigationContainerRef } from '@/base/route/navigation';
import type { Translate } from '@/base/texts/translate';
import type { Theme } from '@/base/theme/theme';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toast } from '@/component/toast/toast';
import type { DateTexts } from '@/network/date/DateFormatter';
import { showAccountMoved, showTransferFailed } from './transferSheets';

interface ErrorContext {
  st: Translate;
  theme: Theme;
  dates: DateTexts;
  /** Shows the error in the form, and returns whether it did. */
  showErrorOnForm: (code: number, text: string) => boolean;
}

/** The account is being moved to another edition of the app, and can't sign in meanwhile. */
const accountMovingCodes = new Set([-32003, -100001]);
const accountMovedCode = -100004;

/** The passkey page belongs to the failed session: replaces it by the sign-in form (`isDirect`: without its start page). */
const replacePasskeyPage = () => {
  ProgressHud.dismiss();
  GotoSignPage({ navigation: navigationContainerRef, action: 'replace', isDirect: true });
};

/** Shows why a sign-in failed, and opens the next step if there is one. */
export const showSignInError = (failure: unknown, { st, theme, dates, showErrorOnForm }: ErrorContext) => {
  const { code } = readFailure(failure);
  if (accountMovingCodes.has(code)) showTransferFailed(st, theme);
  else if (code === accountMovedCode) showAccountMoved(st);
  else if (code === regionRejected) showServiceUnavailableSheet();
  else {
    // `true` selects the texts for sign-ins.
    const text = parseChanceError(st, failure, true);
    // `parseChanceError` returns this marker instead of a text.
    if (text === LOCK_ACCOUNT_STR) showAccountLocked(st, failure, VerifyCodeAction.login, dates);
    else if (isPasskeyPage({ name: currentRouteName() ?? '' })) {
      toast(text, 4000);
      replacePasskeyPage();
    } else if (!showErrorOnForm(code, text)) toast(text, 4000);
  }
};
