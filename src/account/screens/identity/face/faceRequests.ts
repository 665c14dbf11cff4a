import { map, type Observable } from 'rxjs';
import { toEnumValue, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { ErrorGenerate } from '@/network/request/errors';
import { Network } from '@/network/request/Network';
import { stringEnum } from '@/network/stringEnum';
import { isRecord } from '@/network/values';

/** Results of a face check. After `RESUBMISSION`, the user can try again. After `FAILED`, only support can help. */
export const VerifyFaceResult = stringEnum('NOT_STARTED', 'PENDING', 'PASSED', 'RESUBMISSION', 'FAILED');
export type VerifyFaceResult = keyof typeof VerifyFaceResult;

/** The transaction that requires the face check. */
export interface FaceTransaction extends Record<string, unknown> {
  txn_id: string;
  /** Action that the transaction verifies: a `VerifyCodeAction`. */
  usage: string;
}

const post = (path: string, transaction: FaceTransaction) =>
  Network.post({
    url: getHostConfig().accountServiceHost + path,
    data: transaction,
    authType: AuthType.Access,
  });

/** Returns the token that starts the identity service for this transaction. */
export const requestFaceParams = (transaction: FaceTransaction): Observable<{ access_token: string }> =>
  post('/mfa/txn/v1/fetch_face_params', transaction).pipe(
    map((params) => {
      const token = toOptionalText(toRecordOrEmpty(params).access_token);
      if (!token) throw ErrorGenerate.generateError(-1, 'The face check has no access token');
      return { access_token: token };
    }),
  );

/** Returns the result of the check. Unknown values don't count as passed: the user can then start again. */
export const verifyFaceResult = (transaction: FaceTransaction): Observable<VerifyFaceResult> =>
  post('/mfa/txn/v1/verify_face_result', transaction).pipe(
    map((response) => {
      const result = toEnumValue(VerifyFaceResult, isRecord(response) ? response.result : response);
      return result === 'unknown' ? VerifyFaceResult.NOT_STARTED : result;
    }),
  );
