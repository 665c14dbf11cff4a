import { type Observable, of, switchMap, zip } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { ObservableUtils } from '@/network/request/ObservableUtils';
import { BASIC } from '@/network/request/riskData';
import { requireAccessToken } from '@/network/request/tokens';

/** Sends codes to the user. During a sign-in, which has no access token yet, the step's own token speaks for them. */
export const sendVerifyCode = (
  action: string,
  code_types: string[],
  language: string,
  tokenData?: { token?: string },
): Observable<Record<string, string>> => {
  const token = tokenData?.token ? of(tokenData.token) : requireAccessToken();
  return zip(token, getTradeDependencyInstance().calcEnvData(BASIC)).pipe(
    switchMap(([Authorization, bzdata]) =>
      ObservableUtils.post<Record<string, string>>(
        `${getHostConfig().accountServiceHost}/account/send_verification_code`,
        { action, language, code_types, bzdata, needRiskSignature: true },
        { Authorization },
      ),
    ),
  );
};
