/*
 * Opens a transaction for the new key through `BasePasskeySession`, which asks for the captcha,
 * codes and existing key in turn, and then sends the key together with a risk proof.
 */
import type { SessionParams } from '../SessionParams';
import { VerifyCodeAction } from '../vocabulary/VerifyCodeAction';
import type { BiometricType } from '../vocabulary/BiometricType';
import { BasePasskeySession } from './BasePasskeySession';

interface BiometricKeyRequest {
  /** An earlier transaction that this one continues. */
  txn_id?: string;
  ext?: string;
  biometric_type: BiometricType;
  key_ver?: string | number;
  data: string;
}

/** Binds this phone's biometric key to the account. */
export class BindBiometricsAuthSession extends BasePasskeySession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.bind_biometric_keys);
  }

  start({ txn_id: earlierTxnId, ext, biometric_type, key_ver, data }: BiometricKeyRequest) {
    const { hmAccount, biometricKeyMd5 } = this.params;
    const key = { biometric_type, key_ver, data, biometric_key_md5: biometricKeyMd5 };
    // The `txn_id` in this callback belongs to the transaction that was just opened.
    // `earlierTxnId` is only sent when opening it.
    this.startSession(
      ({ txn_id }) =>
        this.withRiskProof((proof) =>
          hmAccount.bindBiometricsAuth({ txn_id, ...key, ...proof }, this.sessionHandler),
        ),
      earlierTxnId,
      ext,
    );
  }
}
