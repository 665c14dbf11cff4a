import { map, type Observable, switchMap } from 'rxjs';
import { AccountService } from '../../client/AccountService';
import { TransactionSession } from './TransactionSession';
import { readTransaction, type VerifyTransaction } from './VerifyTransaction';

/** Confirms that a key or an authenticator changes: always by captcha, codes and a key that is bound already. */
export abstract class BasePasskeySession<Result = unknown> extends TransactionSession<Result> {
  protected startSession(
    finalAction: (reply: VerifyTransaction) => Observable<Result>,
    earlierTxnId?: string,
    ext?: string,
  ) {
    const transaction = AccountService.generatePasskeyMfaParams({
      usage: this.action,
      biometric_key_md5: this.params.biometricKeyMd5,
      ext,
      txn_id: earlierTxnId,
    }).pipe(map(readTransaction));
    const stepsOf = (reply: VerifyTransaction) => [
      () => this.verifyCaptcha(reply),
      () => this.verifySecurityAccount(reply),
      () => this.verifyPasskeyOrBiometrics(reply),
    ];
    this.run(transaction.pipe(switchMap((reply) => this.inTurn(stepsOf(reply), () => finalAction(reply)))));
  }

  /** These transactions write the kind in lower case only. */
  protected override hasCaptcha({ verify_items }: VerifyTransaction): boolean {
    return verify_items.some(({ items }) => items.some(({ verify_type }) => verify_type === 'captcha'));
  }
}
