import { readFailure } from '@/account/errors/accountFailure';
import { LOCK_ACCOUNT_STR, parseChanceError } from '@/account/errors/parseChanceError';
import { regionRefused, showServiceUnavailableSheet } from '@/account/regions/showServiceUnavailableSheet';
import { AccountLockedSheet } from '@/account/screens/verify/AccountLockedSheet';
import { isPasskeyPage } from '@/account/screens/verify/session/codePage';
import { GotoSignPage } from '@/account/state/signNavigation';
import { topRouteName } from '@/account/state/signPages';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { navigationContainerRef } from '@/base/route/navigation';
import type { Translate } from '@/base/texts/translate';
import type { Theme } from '@/base/theme/theme';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toast } from '@/component/toast/toast';
import type { DateTexts } from '@/network/date/DateFormatter';
import { showAccountMoved, showTransferFailed } from './transferSheets';

interface Telling {
  st: Translate;
  theme: Theme;
  dates: DateTexts;
  /** Tells a refusal on the form, and whether it has a place there. */
  tellOnForm: (code: number, text: string) => boolean;
}

const accountMoving = new Set([-32003, -100001]);
const accountMoved = -100004;

/** Nobody can be signed in from a passkey page any more: the user goes on with a new form. */
const leavePasskeyPage = () => {
  ProgressHud.dismiss();
  GotoSignPage({ navigation: navigationContainerRef, action: 'replace', isDirect: true });
};

/** Tells why a sign-in has failed, and shows the way on where there is one. */
export const tellSignInFailure = (failure: unknown, { st, theme, dates, tellOnForm }: Telling) => {
  const { code } = readFailure(failure);
  if (accountMoving.has(code)) showTransferFailed(st, theme);
  else if (code === accountMoved) showAccountMoved(st);
  else if (code === regionRefused) showServiceUnavailableSheet();
  else {
    const text = parseChanceError(st, failure, true);
    if (text === LOCK_ACCOUNT_STR) AccountLockedSheet(st, failure, VerifyCodeAction.login, dates);
    else {
      const isOnPasskeyPage = isPasskeyPage({ name: topRouteName() ?? '' });
      if (isOnPasskeyPage || !tellOnForm(code, text)) toast(text, 4000);
      if (isOnPasskeyPage) leavePasskeyPage();
    }
  }
};
