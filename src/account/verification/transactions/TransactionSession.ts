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
import { isLostRequest, isRateLimited, isRetryableFailure } from '@/account/protocol/retryableFailures';
import { AccountSession } from '@/account/verification/AccountSession';
import { showCaptcha } from '@/account/verification/captcha';
import { VerifyType } from '@/account/verification/vocabulary/VerifyType';
import { isRecord } from '@/network/values';
import { confirmStep } from './confirmStep';
import { allMethodsOf, codeTypesByName, passkeyTypesByName, stepsOf, verifierOf } from './verifySteps';
import { readTransaction, type VerifyItem, type VerifyTransaction } from './VerifyTransaction';

/** Types for the server's names of verification methods, each once. Leaves out names that `table` lacks. */
const typesOf = (table: Partial<Record<string, VerifyType>>, methods: string[]) =>
  [...new Set(methods)].flatMap((method) => table[method] ?? []);

/**
 * Verifies a sensitive action, such as a withdrawal. The server opens a "transaction", which lists the steps that the user has to
 * complete: codes, a captcha, a passkey. Then the action is sent with the id of the transaction.
 */
export abstract class TransactionSession<Result> extends AccountSession<Result> {
  /** The action was sent, so its outcome may be unknown after an error. */
  hasActed = false;
  private bizParams?: unknown;
  private deviceInfo?: unknown;

  /** Opens a transaction. The server selects the required steps by `bizParams`, the parameters of the action. */
  protected openTransaction(bizParams?: unknown, deviceInfo?: unknown): Observable<VerifyTransaction> {
    const { biometricKeyMd5, enablePasskey } = this.params;
    this.bizParams = bizParams;
    this.deviceInfo = deviceInfo;
    return AccountService.generateMfaParams({
      usage: this.action,
      biz_params: bizParams,
      biometric_key: biometricKeyMd5,
      device_info: deviceInfo,
      // "other" requests codes instead of a passkey or biometrics.
      ext: enablePasskey ? '' : 'other',
    }).pipe(map(readTransaction));
  }

  /** Runs the steps one after another, then `finalAction`, which sends the verified action. */
  protected runSteps(steps: (() => Observable<unknown>)[], finalAction: () => Observable<Result>) {
    const sendAction = defer(() => {
      this.hasActed = true;
      // From now on, the outcome is reported even if the user leaves.
      this.cancellation.isIrreversible = true;
      this.cancellation.isActionRunning = true;
      return finalAction();
    });
    return concat(...steps.map((step) => defer(step).pipe(first(), ignoreElements())), sendAction);
  }

  /** Runs the steps that the server requires, then `finalAction`. */
  protected runRequiredSteps(
    openedTransaction: VerifyTransaction,
    finalAction: () => Observable<Result>,
    prefersFaceCheck?: boolean,
  ) {
    // `methods`: the ways to verify a step, such as "sms" and "email".
    const steps = stepsOf(openedTransaction).flatMap((methods) => {
      // Name of the function below that runs this step, such as "verifyFace". Undefined if the app doesn't support the step.
      const functionName = verifierOf(methods, prefersFaceCheck);
      return functionName ? [() => this[functionName](openedTransaction, methods)] : [];
    });
    return this.runSteps(steps, finalAction);
  }

  findVerifyItemIgnoreCase(openedTransaction: VerifyTransaction, method: string): VerifyItem | undefined {
    return openedTransaction.verify_items.find(({ items }) =>
      items.some(({ verify_type }) => verify_type.toLowerCase() === method.toLowerCase()),
    );
  }

  protected hasCaptcha(openedTransaction: VerifyTransaction): boolean {
    return this.findVerifyItemIgnoreCase(openedTransaction, 'captcha') !== undefined;
  }

  verifyCaptcha(openedTransaction: VerifyTransaction): Observable<unknown> {
    if (!this.hasCaptcha(openedTransaction)) return of({});
    const transaction = { usage: this.action, txn_id: openedTransaction.txn_id };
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

  /** Asks the user to open a link that was sent by email or SMS. */
  protected verifyHyperlink(openedTransaction: VerifyTransaction): Observable<unknown> {
    return this.completeStep(openedTransaction, [VerifyType.hyperlink]);
  }

  /** Asks for all codes on one page. `methods`: those of a single step. By default, those of all steps. */
  protected verifySecurityAccount(
    openedTransaction: VerifyTransaction,
    methods = allMethodsOf(openedTransaction),
  ): Observable<unknown> {
    return this.completeStep(openedTransaction, typesOf(codeTypesByName, methods));
  }

  protected verifyFace(openedTransaction: VerifyTransaction): Observable<unknown> {
    return this.completeStep(openedTransaction, [VerifyType.kyc_face]);
  }

  protected verifyPasskeyOrBiometrics(
    openedTransaction: VerifyTransaction,
    methods = allMethodsOf(openedTransaction),
  ): Observable<unknown> {
    return this.completeStep(openedTransaction, typesOf(passkeyTypesByName, methods), 'requestPasskey');
  }

  /** Asks the user to complete a step, and sends the answer to the server. Asks again after a wrong answer or a lost request. */
  private completeStep(
    openedTransaction: VerifyTransaction,
    verifyTypes: VerifyType[],
    /** Callback of the session's `params` that shows the page for the step. */
    callbackName: 'requestVerifyData' | 'requestPasskey' = 'requestVerifyData',
    /** Error of the previous attempt, which the page shows. */
    rejection?: unknown,
  ): Observable<unknown> {
    // The transaction doesn't ask for this step.
    if (!verifyTypes.length) return of({});
    const { txn_id } = openedTransaction;
    const usage = this.action;
    const transaction = { txn_id, usage, biz_params: this.bizParams, device_info: this.deviceInfo };
    return this.askScreen(callbackName, {
      verifyTypes,
      paramData: openedTransaction,
      verify_failed: rejection,
      transaction,
    }).pipe(
      switchMap((answer) => confirmStep({ ...answer, txn_id, usage, verify_types: verifyTypes })),
      catchError((error: unknown) => {
        const isAnswerWrong = isRecord(error) && isRetryableFailure(error.code);
        if (isAnswerWrong || isLostRequest(error) || isRateLimited(error))
          return this.completeStep(openedTransaction, verifyTypes, callbackName, error);
        return throwError(() => error);
      }),
    );
  }
}
