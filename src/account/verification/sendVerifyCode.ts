import { map, type Observable, of, switchMap, zip } from 'rxjs';
import { dataOf, idOf } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { Network } from '@/network/request/Network';
import { BASIC } from '@/network/request/riskData';
import { requireAccessToken } from '@/network/request/tokens';
import { VerifyCodeKey } from './vocabulary/codeFields';

/** The id of each code that was sent, by the name of its field. */
const readIds = (reply: unknown): Record<string, string> =>
  Object.fromEntries(
    Object.values(VerifyCodeKey).flatMap((name) => {
      const id = idOf(dataOf(reply)[name]);
      return id ? [[name, id]] : [];
    }),
  );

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
      Network.post({
        url: `${getHostConfig().accountServiceHost}/account/send_verification_code`,
        data: { action, language, code_types, bzdata },
        headers: { Authorization },
        needRiskSignature: true,
        once: true,
      }),
    ),
    map(readIds),
  );
};
