import {
  catchError,
  concat,
  defer,
  EMPTY,
  first,
  map,
  merge,
  Observable,
  of,
  reduce,
  Subject,
  type Subscription,
  switchMap,
  take,
  throwIfEmpty,
} from 'rxjs';
import { type Look, settleLost } from '@/account/errors/lostAnswer';
import type { FailureReply, SessionHandler, SessionStep } from '@/account/protocol/SessionStep';
import { BASIC } from '@/network/request/riskData';
import { captchaAnswers } from './captcha';
import type { SessionParams } from './SessionParams';
import { readStepData, type StepAnswer, type StepRequest } from './StepRequest';
import type { VerifyCodeAction } from './vocabulary/VerifyCodeAction';
import { isVerifyType, type VerifyType } from './vocabulary/VerifyType';

const passwordKinds = new Set(['verify_password', 'password_secret']);

/** By which the servers judge where a request comes from. */
export interface RiskProof {
  bzdata: string;
  calcEnvSign: SessionParams['calcEnvSign'];
}

const givenUp = new Error('The user has given up the verification');
/** Ends a conversation whose last answer was lost. */
const hasGoneThrough = new Error('The server has acted without an answer');

/**
 * One attempt at a sensitive action. It stands between the screen, which is asked for each proof, and the servers, and
 * ends once: with a result, an error or the user's cancel. A new attempt is a new session.
 */
export abstract class AccountSession<Result = unknown> {
  /** The phone number or e-mail address to which codes go. */
  account?: string;
  /** The kind of code that `account` gets. */
  verifyCodeType?: VerifyType;
  isSignUp?: boolean;
  /** Turns the screen's answer into what the server wants. */
  handleVerifyData?: (answer: StepAnswer) => StepAnswer;
  subscription?: Subscription;
  /** What an answer brings about stays, also when the user leaves before its outcome is known. */
  protected isLasting = false;
  protected isAnswerOnItsWay = false;
  /** The user has left meanwhile, and does no further step. */
  private hasLeft = false;
  private isGivenUp = false;
  /** Shows whether the change of the account that the session is at has gone through. */
  private look?: Look;
  private readonly end = new Subject<never>();
  private signer?: SessionParams['calcEnvSign'];

  constructor(
    readonly params: SessionParams<Result>,
    readonly action: VerifyCodeAction,
  ) {}

  /** Ends the session, whatever it waits for. After its end this does nothing. */
  cancel = () => {
    if (this.isLasting && this.isAnswerOnItsWay) {
      this.hasLeft = true;
      return;
    }
    this.isGivenUp = true;
    this.end.error(givenUp);
  };

  /** Gets what a step of the account service requires, and answers it. */
  sessionHandler: SessionHandler = Object.assign(
    (...[step, done, fail]: Parameters<SessionHandler>) => {
      merge(this.end, this.openStep(step).pipe(switchMap((open) => this.answerOpen(open))))
        .pipe(take(1))
        .subscribe({
          next: (answer) => {
            this.isAnswerOnItsWay = true;
            done(answer);
          },
          error: fail,
        });
    },
    { isGivenUp: () => this.isGivenUp },
  );

  /**
   * A change of the account, which ends as the server shows it where its answer was lost. `asksFirst` tells that the
   * first request of its conversation changes nothing.
   */
  protected settled(change: Observable<unknown>, look?: Look, asksFirst = false): Observable<unknown> {
    return defer(() => {
      this.look = look;
      return change;
    }).pipe(
      catchError((error: unknown) => {
        if (error === hasGoneThrough) return of(true);
        if (asksFirst && !this.isAnswerOnItsWay) throw error;
        return settleLost(error, look);
      }),
    );
  }

  /** A step that waits for an answer. One whose last answer was lost may have brought about the change. */
  private openStep(step: SessionStep): Observable<SessionStep> {
    if (!step.verify_failed || !this.look) return of(step);
    return settleLost(step.verify_failed, this.look).pipe(
      map(() => undefined),
      catchError((refusal: FailureReply) => of(refusal)),
      map((verify_failed) => {
        if (verify_failed) return { ...step, verify_failed };
        throw hasGoneThrough;
      }),
    );
  }

  private answerOpen(step: SessionStep): Observable<StepAnswer> {
    this.isAnswerOnItsWay = false;
    if (!this.hasLeft) return this.answerTo(step);
    this.cancel();
    return EMPTY;
  }

  protected run(result: Observable<Result>) {
    const { onSuccess, onError, onCancel } = this.params;
    this.subscription = merge(this.end, result.pipe(first()))
      .pipe(take(1))
      .subscribe({
        next: (value) => {
          this.end.complete();
          onSuccess?.(value);
        },
        error: (error: unknown) => {
          this.end.complete();
          if (error === givenUp) onCancel?.();
          else onError?.(error);
        },
      });
  }

  /** A request with the device's risk data. It and all that follow it in its conversation are signed. */
  protected withRiskProof<Value>(
    request: (proof: RiskProof) => Observable<Value> | Promise<Value>,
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

  /** Asks the screen for one step. */
  protected askScreen(
    by: 'requestVerifyData' | 'requestPasskey',
    step: Omit<StepRequest, 'verify' | 'cancel'>,
  ): Observable<StepAnswer> {
    return new Observable<StepAnswer>((subscriber) => {
      const ask = this.params[by];
      if (!ask) throw new Error(`AccountSession ${by} not config`);
      ask({ ...step, verify: (answer) => subscriber.next(answer), cancel: this.cancel });
    }).pipe(take(1));
  }

  private askPassword(refusal: unknown): Observable<StepAnswer> {
    return new Observable<string>((subscriber) => {
      const { requestPassword } = this.params;
      if (!requestPassword) throw new Error('AccountSession requestPassword not config');
      requestPassword((password) => subscriber.next(password), refusal);
    }).pipe(
      take(1),
      map((password) => ({ password })),
    );
  }

  private answerTo({ require = [], data, verify_failed }: SessionStep): Observable<StepAnswer> {
    const paramData = readStepData(data);
    const verifyTypes = require.filter(isVerifyType);
    const answers = require.flatMap((kind) => {
      const answer = captchaAnswers[kind];
      return answer ? [defer(() => answer(this.params, paramData, this.action))] : [];
    });
    if (require.some((kind) => passwordKinds.has(kind))) answers.push(this.askPassword(verify_failed));
    if (verifyTypes.length)
      answers.push(this.askScreen('requestVerifyData', { verifyTypes, paramData, verify_failed }));
    return concat(...answers).pipe(
      reduce((whole, answer) => ({ ...whole, ...answer })),
      throwIfEmpty(() => new Error(`The app has no answer to the step "${require.join(', ')}"`)),
      map((answer) => ({
        ...(this.handleVerifyData?.(answer) ?? answer),
        ...(this.signer && { calcEnvSign: this.signer }),
      })),
    );
  }
}
