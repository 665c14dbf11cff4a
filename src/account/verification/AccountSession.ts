import {
  concat,
  defer,
  EMPTY,
  first,
  map,
  merge,
  Observable,
  reduce,
  Subject,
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

const cancelledError = new Error('The user has given up the verification');

/**
 * One attempt at a sensitive action. Connects the UI, which asks for each credential, with the servers. Ends once, with a
 * result, an error or a cancellation. Each attempt needs a new session.
 *
 * Subclasses call `run` with the requests of the action. If the account service requires credentials, it responds with steps:
 * `sessionHandler` asks the UI for the credentials of each step, and submits the answer.
 *
 * If the user leaves the page, `cancel` ends the session at once. There is one exception: while the server processes an answer
 * (`isAnswerPending`) that may complete an irreversible action (`isIrreversible`), the session continues, to report the outcome.
 * If the server then asks for another step instead, the session is cancelled at that point (`isCancelPending`).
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
  /** The action can't be undone once an answer was sent, even if the user leaves. */
  protected isIrreversible = false;
  /** The server is processing the last answer. */
  protected isAnswerPending = false;
  /** The user has left during the processing of an irreversible action: cancel instead of answering another step. */
  private isCancelPending = false;
  private isCancelled = false;
  private readonly outcomeCheck = createOutcomeCheck();
  /** Fails when the user cancels. Completes when the session has ended in another way. */
  private readonly cancellation = new Subject<never>();
  private signer?: SessionParams['calcEnvSign'];

  constructor(
    readonly params: SessionParams<Result>,
    readonly action: VerifyCodeAction,
  ) {}

  /** Cancels the session: at once, or before the next step if an irreversible action is being processed. */
  cancel = () => {
    if (this.isIrreversible && this.isAnswerPending) {
      this.isCancelPending = true;
      return;
    }
    this.isCancelled = true;
    this.cancellation.error(cancelledError);
  };

  /** Answers each step of the account service by asking the UI. */
  sessionHandler: SessionHandler = Object.assign(
    (...[step, submitAnswer, fail]: Parameters<SessionHandler>) => {
      const nextAnswer = this.outcomeCheck
        .checkRepeatedStep(step)
        .pipe(switchMap((checkedStep) => this.answerOrCancel(checkedStep)));
      merge(this.cancellation, nextAnswer)
        .pipe(take(1))
        .subscribe({
          next: (answer) => {
            this.isAnswerPending = true;
            submitAnswer(answer);
          },
          error: fail,
        });
    },
    // The client rejects a result that arrives after the cancellation.
    { isSessionCancelled: () => this.isCancelled },
  );

  /**
   * Runs a change of the account. If its response was lost, checks whether it has succeeded. `asksFirst`: the service only asks for
   * verification at first, so the first request changes nothing.
   */
  protected runChange(
    change: Observable<unknown>,
    lookUpOutcome?: OutcomeLookup,
    { asksFirst = false } = {},
  ): Observable<unknown> {
    return this.outcomeCheck.runChange(change, {
      lookUpOutcome,
      canHaveSucceeded: () => !asksFirst || this.isAnswerPending,
    });
  }

  private answerOrCancel(step: SessionStep): Observable<StepAnswer> {
    // The server has asked for another step, so it has processed the last answer.
    this.isAnswerPending = false;
    if (this.isCancelPending) {
      this.cancel();
      return EMPTY;
    }
    return this.answerTo(step);
  }

  protected run(result: Observable<Result>) {
    const { onSuccess, onError, onCancel } = this.params;
    this.subscription = merge(this.cancellation, result.pipe(first()))
      .pipe(take(1))
      .subscribe({
        next: (value) => {
          this.cancellation.complete();
          onSuccess?.(value);
        },
        error: (error: unknown) => {
          this.cancellation.complete();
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
