import { map, type Observable } from 'rxjs';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { ErrorGenerate } from '@/network/request/errors';
import { ObservableUtils } from '@/network/request/ObservableUtils';
import { isRecord } from '@/network/values';
import { VerifyFaceResult } from './VerifyFaceResult';

/** The transaction whose step is a face check. */
export interface FaceTransaction extends Record<string, unknown> {
  txn_id: string;
  usage: string;
}

const post = (path: string, transaction: FaceTransaction) =>
  ObservableUtils.postV2<unknown>(getHostConfig().accountServiceHost + path, transaction, {}, true);

/** With what the identity service's module is started for a transaction. */
export const requestFaceParams = (transaction: FaceTransaction): Observable<{ access_token: string }> =>
  post('/mfa/txn/v1/fetch_face_params', transaction).pipe(
    map((params) => {
      const token = isRecord(params) ? params.access_token : undefined;
      if (typeof token !== 'string' || !token)
        throw ErrorGenerate.generateError(-1, 'The face check has no access token');
      return { access_token: token };
    }),
  );

const isResult = (value: unknown): value is VerifyFaceResult =>
  typeof value === 'string' && Object.hasOwn(VerifyFaceResult, value);

/** What the check has come to. A word that the app does not know is no pass. */
export const verifyFaceResult = (transaction: FaceTransaction): Observable<VerifyFaceResult> =>
  post('/mfa/txn/v1/verify_face_result', transaction).pipe(
    map((reply) => {
      const result = isRecord(reply) ? reply.result : reply;
      return isResult(result) ? result : VerifyFaceResult.NOT_STARTED;
    }),
  );
