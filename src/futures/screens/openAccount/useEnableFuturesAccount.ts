/*
 * Returns a function that sends the request to open the account, shows progress meanwhile and
 * reports a failure as a toast. After an acceptance it refreshes what the app knows about the
 * user, namely trading tokens, user info and access token, and then calls `onSuccess`. With any
 * other status it stops before those steps.
 */
import { firstValueFrom } from 'rxjs';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { ErrorManager } from '@/base/error/ErrorManager';
import { useStr } from '@/base/texts/translate';
import { isBusy } from '@/change/busy';
import { NothingSentError } from '@/change/NothingSentError';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toast } from '@/component/toast/toast';
import { accountLockKey } from '@/futures/account/futuresAccount';
import { registerManualAccount } from '@/futures/account/openAccount';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { isRecord } from '@/network/values';

/** Discards the cached trading tokens, which don't include the new account. The next request then gets new ones. */
const renewTokens = async () => {
  const { tradeDependency } = getTradeDependencyInstance();
  if (!tradeDependency) return;
  // Without `defaultValue`, `firstValueFrom` would reject if the observable completed without a
  // value.
  const token = await firstValueFrom(tradeDependency.getTradingToken(), { defaultValue: undefined });
  if (token) tradeDependency.discardTradingTokens?.(token);
};

/** Opens the user's futures account and prepares it for orders. */
export const useEnableFuturesAccount = ({ onSuccess }: { onSuccess: () => void }) => {
  const st = useStr();
  const reportFailure = (outcome: ChangeOutcome) => {
    if (outcome.status === 'unknown') toast(st('futures_quiz_unknown'), 6000);
    if (outcome.status !== 'rejected') return;
    // Shows the error's own message, without the heading that the other rejections get.
    if (outcome.error instanceof NothingSentError) {
      toast(outcome.error.message);
      return;
    }
    // A rejection without a message still shows the heading, followed by an empty second line.
    const hasReason = isRecord(outcome.error) && outcome.error.message;
    toast(
      `${st('quiz_upgrade_failure')}\n${hasReason ? ErrorManager.localizeError(outcome.error).message : ''}`,
    );
  };
  return async () => {
    // Ignores a call while another change holds the lock of the account, such as a second tap
    // during the request.
    if (isBusy(accountLockKey)) return;
    ProgressHud.show();
    const { status } = await registerManualAccount(reportFailure);
    ProgressHud.dismiss();
    if (status !== 'accepted') return;
    // Not awaited, and a failure is ignored: the account is open by now, and the user shouldn't
    // wait or see an error because of the tokens.
    renewTokens().catch(() => {});
    AccountManager.shared.refreshUserInfo();
    // Renews the access token of the sign-in, not the trading tokens.
    AccountManager.shared.refreshToken();
    getTradeDependencyInstance().report('futures_quiz_complete_visit');
    onSuccess();
  };
};
