/*
 * Provides the setup that the tests of the withdrawal page share: a running sandbox with a
 * verified user, and functions to sign in and open the page. It registers `beforeAll` and
 * `afterAll` itself, so it has to be called at the top level of a test file, and its functions
 * work only once the tests run.
 */
import { afterAll, beforeAll, vi } from 'vitest';
import { WebSocket } from 'ws';
import { AccountType } from '@/account/client/AccountType';
import { OtpState } from '@/account/client/OtpState';
import { AccountRiskLevel } from '@/account/state/accountInfo';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { demoAccount } from '../../../../sandbox/core/demoAccount';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import WithdrawPage from './WithdrawPage';

/** Starts one sandbox for all tests of a file. Its user has verified an identity, which withdrawals require. */
export const shareWithdrawPageForTests = () => {
  // Assigned in `beforeAll`, after the test file has already destructured the returned object. The
  // functions below therefore read it only when they are called.
  let sandbox: Sandbox;
  /** Sends a request of the user to the account service. */
  const postToAccount = (path: string, body: object) =>
    fetch(`${sandbox.origin}/accountServiceHost/user/${path}`, {
      method: 'POST',
      headers: { authorization: demoAccount.awsToken, 'content-type': 'application/json' },
      body: JSON.stringify(body),
    });
  beforeAll(async () => {
    vi.stubGlobal('WebSocket', WebSocket);
    sandbox = await startSandbox();
    // Needs the origin of the started sandbox, and is awaited so that the first test already finds
    // the verified identity.
    await postToAccount('save_kyc_info_v2', { country: 'DEU' });
  });
  afterAll(async () => {
    vi.unstubAllGlobals();
    await sandbox.close();
  });
  return {
    getSandbox: () => sandbox,
    postToAccount,
    // Without arguments, the user has a low risk, a linked authenticator and an email address, but
    // no phone number. Tests override only what they are about.
    signIn: ({
      riskLevel = AccountRiskLevel.low,
      otpState = OtpState.BOUND,
    }: { riskLevel?: AccountRiskLevel; otpState?: OtpState } = {}) =>
      signInForTests(sandbox.origin, signedIn, {
        riskLevel,
        accounts: [{ account: 'a@velkor.test', account_type: AccountType.email, account_info_tag: 'master' }],
        otpState,
      }),
    openWithdrawPage: (params?: object) =>
      openPageForTests({ Home: () => 'Home', withdraw: WithdrawPage }, 'withdraw', params),
  };
};
