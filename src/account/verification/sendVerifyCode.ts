import { map, type Observable, of, switchMap, zip } from 'rxjs';
import { toOptionalId, toRecordOrEmpty } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { Network } from '@/network/request/Network';
import { BASIC } from '@/network/request/riskData';
import { requireAccessToken } from '@/network/request/tokens';
import { VerifyCodeKey } from './vocabulary/codeFields';

/** Reads the ids of sent codes by field name. */
const readIds = (response: unknown): Record<string, string> =>
  Object.fromEntries(
    Object.values(VerifyCodeKey).flatMap((name) => {
      const id = toOptionalId(toRecordOrEmpty(response)[name]);
      return id ? [[name, id]] : [];
    }),
  );

/**
 * Sends the codes of `TwoStepVerifyPage`, and emits their ids. Other pages use `AccountService.sendVerifyCode`. `tokenData` has
 * the token of the current step, for users who aren't signed in yet.
 */
export const sendVerifyCode = (
  action: string,
  code_types: string[],
  language: string,
  tokenData?: { token?: string },
): Observable<Record<string, string>> => {
  const token = tokenData?.token ? of(tokenData.token) : requireAccessToken();
  return zip(token, getTradeDependencyInstance().calcEnvData(BASIC)).pipe(
    // `bzdata` is device data for risk checks.
    switchMap(([Authorization, bzdata]) =>
      Network.post({
        url: `${getHostConfig().accountServiceHost}/account/send_verification_code`,
        data: { action, language, code_types, bzdata },
        headers: { Authorization },
        needRiskSignature: true,
        // Never repeated, even if no response arrives. Other endpoints get a request id here, which this one doesn't accept.
        once: true,
      }),
    ),
    map(readIds),
  );
};
