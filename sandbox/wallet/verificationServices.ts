// Simulates the service for verifications.

import { randomBytes } from 'node:crypto';
import type { Account } from '../account/accounts';
import { forAccount } from '../account/forAccount';
import { passkeyOptions } from '../account/outside/credentials';
import { RejectedRequestError } from '../account/RejectedRequestError';
import type { Service, World } from '../core/service';
import { typeOfOperation } from '../onchain/operations/phoneProof';
import { openTransaction, passKind, passStep, setVerificationSteps, transactionOf } from './transactions';

/** Hides most of an address or number: "a****@example.com", "+49****123". */
const mask = (text: string) =>
  text.replace(text.includes('@') ? /(?<=^.).*(?=@)/ : /(?<=^.{3}).+(?=.{3})/, '****');

const startVerification = (world: World, account: Account, context: Record<string, unknown>) => {
  const { id, usage, steps, nonce } = openTransaction(world, account, context);
  const type = typeOfOperation(usage);
  return {
    txn_id: id,
    verify_items: steps.map((kinds, step) => ({
      step: step + 1,
      items: kinds.map((verify_type) => ({ verify_type })),
    })),
    accounts: account.identities.map(({ account_type, account: text }) => ({
      account_type,
      account_value: mask(text),
    })),
    user_id: account.userId,
    nonce,
    // Part of the text that a device signs, for operations of the on-chain wallet.
    ...(type && { type }),
    params: passkeyOptions(nonce),
  };
};

/** Verification of transactions in several steps. */
export const verificationService: Service = {
  hosts: ['walletApiHost'],
  register: (app, world) => {
    const open = forAccount(world, (account, body) => startVerification(world, account, body));
    app.post('/generate_mfa_params/', open);
    app.post('/generate_passkey_mfa_params/', open);

    app.post(
      '/get_captcha_data/',
      forAccount(world, (account, { txn_id }) => {
        transactionOf(world, txn_id, account);
        const captcha_data = JSON.stringify({ gt: 'sandbox', risk_type: 'slide' });
        return { captcha_data, request_id: randomBytes(8).toString('hex') };
      }),
    );
    app.post(
      '/verify_captcha/',
      forAccount(world, (account, { txn_id, captcha_data }) => {
        // There is no captcha to solve: any result except an empty one is accepted.
        const hasResult = Object.values(captcha_data ?? {}).some(Boolean);
        if (!hasResult) throw new RejectedRequestError(-109906, 'not a person');
        passKind(world, transactionOf(world, txn_id, account), 'captcha');
        return {};
      }),
    );
    app.post(
      '/verify_mfa_step/',
      forAccount(world, (account, body) => {
        passStep(world, transactionOf(world, body.txn_id, account), body);
        return {};
      }),
    );
  },
};

/**
 * Sets the steps of all later transactions: `{ "steps": [["captcha"], ["email", "google"]] }`. A step requires all of its codes.
 * Without `steps`, they depend on the account again.
 */
export const verificationSwitch: Service = {
  hosts: ['sandbox'],
  register: (app, world) => {
    app.post<{ Body: { steps?: string[][] } }>('/verification', ({ body }) => {
      setVerificationSteps(world, body.steps);
      return body;
    });
  },
};
