// Simulates the services that verify a user's identity.

import { oncePerWorld } from '../core/oncePerWorld';
import type { Service } from '../core/service';
import { transactionOf } from '../wallet/transactions';
import type { Account } from './accounts';
import { forAccount } from './forAccount';
import { RejectedRequestError } from './RejectedRequestError';

type Body = Record<string, unknown>;

/** Results of face checks, by access token. */
const resultsIn = oncePerWorld(() => new Map<string, 'PASSED' | 'RESUBMISSION'>());

/**
 * Face check, one of the steps that verify an action ("transaction") such as a withdrawal. The page that simulates the identity
 * service sets the result.
 */
export const faceCheckService: Service = {
  hosts: ['accountServiceHost'],
  register: (app, world) => {
    const results = resultsIn(world);
    const tokenOf = (txnId: unknown, account: Account) => `face.${transactionOf(world, txnId, account).id}`;
    app.post(
      '/mfa/txn/v1/fetch_face_params',
      forAccount(world, (account, { txn_id }) => ({ access_token: tokenOf(txn_id, account) })),
    );
    app.post(
      '/mfa/txn/v1/sandbox_face_result',
      forAccount(world, (account, { access_token, isPassed }) => {
        const token = String(access_token);
        if (token !== tokenOf(token.replace(/^face\./, ''), account))
          throw new RejectedRequestError(-1, 'unknown token');
        results.set(token, isPassed === true ? 'PASSED' : 'RESUBMISSION');
        return {};
      }),
    );
    app.post(
      '/mfa/txn/v1/verify_face_result',
      forAccount(world, (account, { txn_id }) => {
        const result = results.get(tokenOf(txn_id, account)) ?? 'NOT_STARTED';
        transactionOf(world, txn_id, account).hasPassedFace = result === 'PASSED';
        return { result };
      }),
    );
  },
};

/** Enough for photos of current phones. */
const bodyLimit = 16 * 1024 * 1024;

/**
 * Application to remove an e-mail address or phone number that the user has lost, with a photo as proof. The sandbox accepts any
 * photo, and removes nothing.
 */
export const unbindByPhotoService: Service = {
  hosts: ['accountServiceHost'],
  register: (app, world) => {
    app.post<{ Body: Body }>(
      '/user/kyc_unbind_apply',
      { bodyLimit },
      forAccount(world, (_account, { photo }) => {
        if (!String(photo).startsWith('data:image/')) throw new RejectedRequestError(-1, 'no picture');
        return {};
      }),
    );
  },
};
