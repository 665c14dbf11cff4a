import { type Observable, of, switchMap, zip } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { Network } from '@/network/request/Network';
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
      Network.post<Record<string, string>>({
        url: `${getHostConfig().accountServiceHost}/account/send_verification_code`,
        data: { action, language, code_types, bzdata },
        headers: { Authorization },
        needRiskSignature: true,
        once: true,
      }),
    ),
  );
};
