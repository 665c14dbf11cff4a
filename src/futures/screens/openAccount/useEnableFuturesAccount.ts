import { firstValueFrom } from 'rxjs';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { ErrorManager } from '@/base/error/ErrorManager';
import { useStr } from '@/base/texts/translate';
import { isBusy } from '@/change/busy';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toast } from '@/component/toast/toast';
import { accountLockKey } from '@/futures/account/futuresAccount';
import { registerManualAccount } from '@/futures/account/openAccount';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { isRecord } from '@/network/values';

/** The tokens at hand know nothing of the new account: whoever asks next gets others. */
const renewTokens = async () => {
  const { tradeDependency } = getTradeDependencyInstance();
  if (!tradeDependency) return;
  const held = await firstValueFrom(tradeDependency.getTradingToken(), { defaultValue: undefined });
  if (held) tradeDependency.renewTradingToken?.(held);
};

/** Opens the futures account of whoever is signed in, and makes it ready for orders. */
export const useEnableFuturesAccount = ({ onSuccess }: { onSuccess: () => void }) => {
  const st = useStr();
  const tell = (end: ChangeOutcome) => {
    if (end.end === 'unknown') toast(st('futures_quiz_unknown'), 6000);
    if (end.end !== 'refused') return;
    const hasReason = isRecord(end.error) && end.error.message;
    toast(`${st('quiz_upgrade_failure')}\n${hasReason ? ErrorManager.localizeError(end.error).message : ''}`);
  };
  return async () => {
    if (isBusy(accountLockKey)) return;
    ProgressHud.show();
    const { end } = await registerManualAccount(tell);
    ProgressHud.dismiss();
    if (end !== 'accepted') return;
    renewTokens().catch(() => {});
    AccountManager.shared.refreshUserInfo();
    AccountManager.shared.refreshToken();
    getTradeDependencyInstance().report('futures_quiz_complete_visit');
    onSuccess();
  };
};
