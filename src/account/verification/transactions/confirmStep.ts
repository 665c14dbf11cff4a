import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';

interface StepProof extends Record<string, unknown> {
  txn_id: string;
  /** Action that the transaction verifies: a `VerifyCodeAction`. */
  usage: string;
  verify_types: string[];
}

/** Sends the user's answer for a step of a transaction to the wallet service. */
export const confirmStep = (data: StepProof) =>
  Network.post({
    url: `${hosts().walletApiHost}/verify_mfa_step/`,
    data,
    authType: AuthType.Access,
  });
