import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';

/** A step of a verification transaction. All further fields are the user's answer, such as the entered codes. */
interface StepProof extends Record<string, unknown> {
  txn_id: string;
  /** Action that the transaction verifies: a `VerifyCodeAction`. */
  usage: string;
  /** Verification methods that the user has completed, such as "email_code" or "kyc_face". */
  verify_types: string[];
}

/** Sends the user's answer for a step to the wallet service, which rejects it if the step isn't passed. */
export const confirmStep = (data: StepProof) =>
  Network.post({
    url: `${hosts().walletApiHost}/verify_mfa_step/`,
    data,
    authType: AuthType.Access,
  });
