import {
  catchError,
  concat,
  defer,
  first,
  ignoreElements,
  map,
  type Observable,
  of,
  switchMap,
  throwError,
} from 'rxjs';
import { AccountService } from '@/account/client/AccountService';
import { isLostRequest, isRetryableFailure, isTurnedAway } from '@/account/protocol/retryableFailures';
import { AccountSession } from '@/account/verification/AccountSession';
import { showCaptcha } from '@/account/verification/captcha';
import { VerifyType } from '@/account/verification/vocabulary/VerifyType';
import { isRecord } from '@/network/values';
import { confirmStep } from './confirmStep';
import { allKindsOf, passkeyKinds, securityKinds, stepsOf, verifierOf } from './verifySteps';
import { readTransaction, type VerifyItem, type VerifyTransaction } from './VerifyTransaction';

const typesOf = (table: Partial<Record<string, VerifyType>>, kinds: string[]) =>
  [...new Set(kinds)].flatMap((kind) => table[kind] ?? []);

/** A session whose action carries the id of a transaction that the user has passed before. */
export abstract class TransactionSession<Result> extends AccountSession<Result> {
  /** The servers may have heard of the action itself, and not only of its proofs. */
  hasActed = false;
  private bizParams?: unknown;
  private deviceInfo?: unknown;

  /** Asks the wallet service what the user must pass. */
  protected openTransaction(bizParams?: unknown, deviceInfo?: unknown): Observable<VerifyTransaction> {
    const { biometricKeyMd5, enablePasskey } = this.params;
    this.bizParams = bizParams;
    this.deviceInfo = deviceInfo;
    return AccountService.generateMfaParams({
      usage: this.action,
      biz_params: bizParams,
      biometric_key: biometricKeyMd5,
      device_info: deviceInfo,
      ext: enablePasskey ? '' : 'other',
    }).pipe(map(readTransaction));
  }

  /** One step after another, and then the action. */
  protected inTurn(steps: (() => Observable<unknown>)[], action: () => Observable<Result>) {
    const act = defer(() => {
      this.hasActed = true;
      // An action that has begun can't be taken back: how it ends is told even if the user leaves.
      this.isLasting = true;
      this.isAnswerOnItsWay = true;
      return action();
    });
    return concat(...steps.map((step) => defer(step).pipe(first(), ignoreElements())), act);
  }

  /** The steps that the server asks for, in its order, and then the action. */
  protected passSteps(reply: VerifyTransaction, action: () => Observable<Result>, isFaceFirst?: boolean) {
    const steps = stepsOf(reply).flatMap((kinds) => {
      const verifier = verifierOf(kinds, isFaceFirst);
      return verifier ? [() => this[verifier](reply, kinds)] : [];
    });
    return this.inTurn(steps, action);
  }

  findVerifyItemIgnoreCase(reply: VerifyTransaction, kind: string): VerifyItem | undefined {
    return reply.verify_items.find(({ items }) =>
      items.some(({ verify_type }) => verify_type.toLowerCase() === kind.toLowerCase()),
    );
  }

  protected hasCaptcha(reply: VerifyTransaction): boolean {
    return this.findVerifyItemIgnoreCase(reply, 'captcha') !== undefined;
  }

  verifyCaptcha(reply: VerifyTransaction): Observable<unknown> {
    if (!this.hasCaptcha(reply)) return of({});
    const transaction = { usage: this.action, txn_id: reply.txn_id };
    return AccountService.getCaptchaData(transaction).pipe(
      switchMap(({ captcha_data, request_id }) =>
        showCaptcha(this.params, captcha_data).pipe(
          switchMap((result) =>
            AccountService.verifyCaptcha({ ...transaction, request_id, captcha_data: result }),
          ),
        ),
      ),
    );
  }

  protected verifyHyperlink(reply: VerifyTransaction): Observable<unknown> {
    return this.prove(reply, [VerifyType.hyperlink]);
  }

  /** All codes of a step are asked for on one page. */
  protected verifySecurityAccount(reply: VerifyTransaction, kinds = allKindsOf(reply)): Observable<unknown> {
    return this.prove(reply, typesOf(securityKinds, kinds));
  }

  protected verifyFace(reply: VerifyTransaction): Observable<unknown> {
    return this.prove(reply, [VerifyType.kyc_face]);
  }

  protected verifyPasskeyOrBiometrics(
    reply: VerifyTransaction,
    kinds = allKindsOf(reply),
  ): Observable<unknown> {
    return this.prove(reply, typesOf(passkeyKinds, kinds), 'requestPasskey');
  }

  /**
   * Gets the user's proof and has the server check it. After a mistake, or a request that nobody has looked at, the user is asked
   * again.
   */
  private prove(
    reply: VerifyTransaction,
    verifyTypes: VerifyType[],
    by: 'requestVerifyData' | 'requestPasskey' = 'requestVerifyData',
    refusal?: unknown,
  ): Observable<unknown> {
    if (!verifyTypes.length) return of({});
    const { txn_id } = reply;
    const usage = this.action;
    const transaction = { txn_id, usage, biz_params: this.bizParams, device_info: this.deviceInfo };
    return this.askScreen(by, { verifyTypes, paramData: reply, verify_failed: refusal, transaction }).pipe(
      switchMap((answer) => confirmStep({ ...answer, txn_id, usage, verify_types: verifyTypes })),
      catchError((error: unknown) =>
        isLostRequest(error) || isTurnedAway(error) || (isRecord(error) && isRetryableFailure(error.code))
          ? this.prove(reply, verifyTypes, by, error)
          : throwError(() => error),
      ),
    );
  }
}
