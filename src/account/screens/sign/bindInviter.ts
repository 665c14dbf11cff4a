import { parseInviteError } from '@/account/errors/parseInviteError';
import { AccountManager } from '@/account/signedIn/AccountManager';
import type { Translate } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';

/** Sets the inviter of a new user. An error is only reported, as the user has already signed up. */
export const bindInviter = (code: string, st: Translate) =>
  AccountManager.velkorInviteObservable(code).subscribe({
    // The sign-in has loaded the inviter before.
    next: () => AccountManager.shared.updateMyInviter(),
    error: (error: unknown) => toast(parseInviteError(st, error), 4000),
  });
