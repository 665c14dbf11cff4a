import { map, type Observable, switchMap, tap } from 'rxjs';
import { AccountService } from '@/account/client/AccountService';
import { boundKeys } from '@/account/deviceKeys/getKeysMd5';
import type { SessionParams } from '@/account/verification/SessionParams';
import type { BiometricType } from '@/account/verification/vocabulary/BiometricType';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { type Data, toBoolean, toOptionalId } from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import { TransactionSession } from './TransactionSession';
import { readTransaction, type VerifyTransaction } from './VerifyTransaction';

// Users sign in and confirm actions with two kinds of keys: passkeys, which their password manager stores, and device keys, which
// one phone stores and unlocks by biometrics. The servers call the latter "biometric keys". These sessions add and remove both, after
// they have verified the user.

/** `boundKeys` caches which device keys are bound to the account. Passkeys aren't part of it, so their sessions don't call this. */
const invalidateBoundKeys = () => void queries.drop(boundKeys);

/**
 * Checks after a lost response whether a key was removed: no passkey or device key of the account matches any more. Sessions that
 * add a key have no such check, so that a lost response leaves their outcome unknown.
 */
const isKeyRemoved = (matches: (key: Data) => boolean) =>
  AccountService.getPasskeyList().pipe(map(({ list }) => !list.some(matches)));

/**
 * Despite its name, not only for passkeys: verifies the user before a change of passkeys, device keys or authenticator apps. The user
 * solves a captcha, enters codes and uses an existing key, each only if the server requires it. Then `finalAction` sends the change.
 */
export abstract class BasePasskeySession<Result = unknown> extends TransactionSession<Result> {
  /**
   * `earlierTxnId`: an earlier transaction to continue. `ext`: "other" if the user has chosen to verify by codes. The server then
   * requires no passkey or device key.
   */
  protected startSession(
    finalAction: (openedTransaction: VerifyTransaction) => Observable<Result>,
    earlierTxnId?: string,
    ext?: string,
  ) {
    const transaction = AccountService.generatePasskeyMfaParams({
      usage: this.action,
      biometric_key_md5: this.params.biometricKeyMd5,
      ext,
      txn_id: earlierTxnId,
    }).pipe(map(readTransaction));
    const stepsOf = (openedTransaction: VerifyTransaction) => [
      () => this.verifyCaptcha(openedTransaction),
      () => this.verifySecurityAccount(openedTransaction),
      () => this.verifyPasskeyOrBiometrics(openedTransaction),
    ];
    this.run(
      transaction.pipe(
        switchMap((openedTransaction) =>
          this.runSteps(stepsOf(openedTransaction), () => finalAction(openedTransaction)),
        ),
      ),
    );
  }

  /**
   * The server's format differs here: only "captcha" asks for a captcha, and "Captcha" for nothing. In the transactions of the base
   * class, both ask for one.
   */
  protected override hasCaptcha({ verify_items }: VerifyTransaction): boolean {
    return verify_items.some(({ items }) => items.some(({ verify_type }) => verify_type === 'captcha'));
  }
}

/** Adds a passkey to the account. */
export class PasskeyBindSession extends BasePasskeySession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.passkey_registration);
  }

  start(txnId?: string, ext?: string) {
    const { hmAccount } = this.params;
    this.startSession(
      ({ txn_id }) =>
        this.runChange(
          this.withRiskData((riskData) =>
            hmAccount.bindPasskey({ txn_id, ...riskData }, this.sessionHandler),
          ),
        ),
      txnId,
      ext,
    );
  }
}

/** Removes a passkey from the account. */
export class PasskeyDeleteSession extends BasePasskeySession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.passkey_unbind);
  }

  start(credentialId: string, txnId?: string, ext?: string) {
    const { hmAccount } = this.params;
    this.startSession(
      ({ txn_id }) =>
        this.runChange(
          this.withRiskData((riskData) =>
            hmAccount.removePasskey(
              { credential_id: credentialId, txn_id, ...riskData },
              this.sessionHandler,
            ),
          ),
          () => isKeyRemoved(({ credential_id }) => toOptionalId(credential_id) === credentialId),
        ),
      txnId,
      ext,
    );
  }
}

interface BiometricKeyRequest {
  /** Continues an earlier transaction. */
  txn_id?: string;
  /** See `startSession`. */
  ext?: string;
  biometric_type: BiometricType;
  key_ver?: string | number;
  /** The device's public key. */
  data: string;
}

/** Adds this device's key to the account. */
export class BindBiometricsAuthSession extends BasePasskeySession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.bind_biometric_keys);
  }

  start({ txn_id: earlierTxnId, ext, biometric_type, key_ver, data }: BiometricKeyRequest) {
    const { hmAccount, biometricKeyMd5 } = this.params;
    const key = { biometric_type, key_ver, data, biometric_key_md5: biometricKeyMd5 };
    this.startSession(
      ({ txn_id }) =>
        this.runChange(
          this.withRiskData((riskData) =>
            hmAccount.bindBiometricsAuth({ txn_id, ...key, ...riskData }, this.sessionHandler),
          ),
        ).pipe(tap(invalidateBoundKeys)),
      earlierTxnId,
      ext,
    );
  }
}

/** Removes a device key from the account. */
export class BiometricsUnbindSession extends BasePasskeySession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.unbind_biometric_key);
  }

  start(bioDeviceId: string, txnId?: string, ext?: string) {
    this.startSession(
      ({ txn_id }) =>
        this.runChange(
          this.withRiskData(({ bzdata }) =>
            AccountService.unbindBiometrics({ bio_device_id: bioDeviceId, txn_id, bzdata }),
          ),
          () =>
            isKeyRemoved(
              ({ is_biometric, device_id }) =>
                toBoolean(is_biometric) && toOptionalId(device_id) === bioDeviceId,
            ),
        ).pipe(tap(invalidateBoundKeys)),
      txnId,
      ext,
    );
  }
}
