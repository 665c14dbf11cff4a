import {
  concat,
  defer,
  EMPTY,
  first,
  map,
  merge,
  Observable,
  reduce,
  type Subscription,
  switchMap,
  take,
  throwIfEmpty,
} from 'rxjs';
import type { OutcomeLookup } from '@/account/errors/lostResponse';
import type { SessionHandler, SessionStep } from '@/account/protocol/SessionStep';
import { BASIC } from '@/network/request/riskData';
import { captchaAnswers } from './captcha';
import { createOutcomeCheck } from './outcomeCheck';
import { cancelledError, SessionCancellation } from './SessionCancellation';
import type { SessionParams } from './SessionParams';
import { readStepData, type StepAnswer, type StepRequest } from './StepRequest';
import type { VerifyCodeAction } from './vocabulary/VerifyCodeAction';
import { isVerifyType, type VerifyType } from './vocabulary/VerifyType';

const passwordCredentials = new Set(['verify_password', 'password_secret']);

/** Data by which the servers assess the risk of a request. */
export interface RiskData {
  bzdata: string;
  calcEnvSign: SessionParams['calcEnvSign'];
}

/**
 * One attempt at a sensitive action. Connects the UI, which asks for each credential, with the servers. Ends once, with a
 * result, an error or a cancellation. Each attempt needs a new session.
 *
 * Subclasses call `run` with the requests of the action. If the account service requires credentials, it responds with steps:
 * `sessionHandler` asks the UI for the credentials of each step, and submits the answer.
 */
export abstract class AccountSession<Result = unknown> {
  /** Email address or phone number to which codes are sent. */
  account?: string;
  /** The type of code that `account` receives. */
  verifyCodeType?: VerifyType;
  isSignUp?: boolean;
  /** Converts the UI's answer to the server's format. */
  handleVerifyData?: (answer: StepAnswer) => StepAnswer;
  subscription?: Subscription;
  /** Ends the session when the user leaves, unless the server may be carrying out an irreversible action. */
  protected readonly cancellation = new SessionCancellation();
  private readonly outcomeCheck = createOutcomeCheck();
  private signer?: SessionParams['calcEnvSign'];

  constructor(
    readonly params: SessionParams<Result>,
    readonly action: VerifyCodeAction,
  ) {}

  /** Call this when the user leaves. */
  cancel = () => this.cancellation.cancel();

  /** Answers each step of the account service by asking the UI. */
  sessionHandler: SessionHandler = Object.assign(
    (...[step, submitAnswer, fail]: Parameters<SessionHandler>) => {
      const nextAnswer = this.outcomeCheck.checkRepeatedStep(step).pipe(
        switchMap((checkedStep) => {
          this.cancellation.onStep();
          return this.cancellation.isCancelled ? EMPTY : this.answerTo(checkedStep);
        }),
      );
      merge(this.cancellation.cancelled$, nextAnswer)
        .pipe(take(1))
        .subscribe({
          next: (answer) => {
            this.cancellation.onAnswer();
            submitAnswer(answer);
          },
          error: fail,
        });
    },
    // The client rejects a result that arrives after the cancellation.
    { isSessionCancelled: () => this.cancellation.isCancelled },
  );

  /**
   * Runs a change of the account. If its response was lost, checks whether it has succeeded. `canHaveSucceeded` returns false as long
   * as the server can't have changed anything, which makes this check unnecessary.
   */
  protected runChange(
    change: Observable<unknown>,
    lookUpOutcome?: OutcomeLookup,
    canHaveSucceeded = () => true,
  ): Observable<unknown> {
    return this.outcomeCheck.runChange(change, { lookUpOutcome, canHaveSucceeded });
  }

  protected run(result: Observable<Result>) {
    const { onSuccess, onError, onCancel } = this.params;
    this.subscription = merge(this.cancellation.cancelled$, result.pipe(first()))
      .pipe(take(1))
      .subscribe({
        next: (value) => {
          this.cancellation.cancelled$.complete();
          onSuccess?.(value);
        },
        error: (error: unknown) => {
          this.cancellation.cancelled$.complete();
          if (error === cancelledError) onCancel?.();
          else onError?.(error);
        },
      });
  }

  /** Sends a request with the device's risk data. This and all further requests of the session are signed. */
  protected withRiskData<Value>(
    request: (riskData: RiskData) => Observable<Value> | Promise<Value>,
  ): Observable<Value> {
    const { calcEnvData, calcEnvSign } = this.params;
    return defer(() => calcEnvData(BASIC)).pipe(
      first(),
      switchMap((bzdata) => {
        this.signer = calcEnvSign;
        return request({ bzdata, calcEnvSign });
      }),
    );
  }

  /** Asks the UI to complete a step. */
  protected askScreen(
    callbackName: 'requestVerifyData' | 'requestPasskey',
    step: Omit<StepRequest, 'verify' | 'cancel'>,
  ): Observable<StepAnswer> {
    return new Observable<StepAnswer>((subscriber) => {
      const requestFromPage = this.params[callbackName];
      if (!requestFromPage) throw new Error(`AccountSession ${callbackName} not config`);
      requestFromPage({ ...step, verify: (answer) => subscriber.next(answer), cancel: this.cancel });
    }).pipe(take(1));
  }

  private askPassword(rejection: unknown): Observable<StepAnswer> {
    return new Observable<string>((subscriber) => {
      const { requestPassword } = this.params;
      if (!requestPassword) throw new Error('AccountSession requestPassword not config');
      requestPassword((password) => subscriber.next(password), rejection);
    }).pipe(
      take(1),
      map((password) => ({ password })),
    );
  }

  private answerTo({ require = [], data, verify_failed }: SessionStep): Observable<StepAnswer> {
    const paramData = readStepData(data);
    const verifyTypes = require.filter(isVerifyType);
    const answers = require.flatMap((credential) => {
      const answer = captchaAnswers[credential];
      return answer ? [defer(() => answer(this.params, paramData, this.action))] : [];
    });
    if (require.some((credential) => passwordCredentials.has(credential)))
      answers.push(this.askPassword(verify_failed));
    if (verifyTypes.length)
      answers.push(this.askScreen('requestVerifyData', { verifyTypes, paramData, verify_failed }));
    return concat(...answers).pipe(
      reduce((combinedAnswer, answer) => ({ ...combinedAnswer, ...answer })),
      throwIfEmpty(() => new Error(`The app has no answer to the step "${require.join(', ')}"`)),
      map((answer) => ({
        ...(this.handleVerifyData?.(answer) ?? answer),
        ...(this.signer && { calcEnvSign: this.signer }),
      })),
    );
  }
}
