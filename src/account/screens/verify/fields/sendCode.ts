import type { Observable } from 'rxjs';
import { readFailure } from '@/account/errors/accountFailure';
import { VerifyCodeKey, VerifyDataKey } from '@/account/verification/vocabulary/codeFields';
import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import type { VerifyCodeType } from '@/account/verification/vocabulary/VerifyCodeType';
import { $st } from '@/base/texts/translate';
import { minute } from '@/network/clock/spans';
import { State } from '@/network/store/RuntimeStateManager';
import { type CodeSendStore, hasSentCode, isUnsent } from './codeSendState';
import { type CodeIds, lastSentCode, saveSentCode, type SentCode, takeCodeBeforeRestart } from './sentCodes';

// The server gives each code that it sends an id. To verify the user, the app submits both: the code that the user has typed,
// such as `sms_code` (a `VerifyDataKey`), and its id, such as `sms_code_id` (a `VerifyCodeKey`).

/** Callbacks of a code field. `field` stands for the type of a code, such as `sms_code`. */
export interface CodeListener {
  /** Called with the id of the code that the user has to enter now. */
  changeCodeId: (codeId: string, field: keyof typeof VerifyCodeKey) => void;
  /** Called after a code was sent. The form then expects a code of this type. */
  changeType?: (field: VerifyDataKey) => void;
}

export interface CodeSendRequest extends CodeListener {
  codeSendStore: CodeSendStore;
  /** Purpose and address of the code. Needed to find a sent code again after a reload. */
  purpose?: string;
  /** The action that the code verifies. */
  action?: VerifyCodeAction;
  /** Transactions don't survive a restart of the app, so the next one requests a new code. */
  isForTransaction?: boolean;
  /**
   * Requests new codes. The response contains their ids, in the fields of `VerifyCodeKey`. `isResend`: true after any earlier
   * attempt, even a failed one.
   */
  request: (types: VerifyCodeType[], isResend: boolean) => Observable<Record<string, string>>;
  /** Text for errors, except for too many or too early requests. Undefined if the error was already shown. */
  textOf: (failure: unknown) => string | undefined;
}

/** Milliseconds between two codes. */
const resendDelay = minute;
const tooEarlyCode = -4;
const tooManyCode = -109925;

/**
 * Time from which the user can request another code, after the server has refused one as too early. `sentAt`: time of the last
 * code. If the usual delay has passed since then, the server's delay must be longer, so the user waits for another minute.
 */
const nextTimeAfterRefusal = (sentAt: number) => {
  const resendAt = sentAt + resendDelay;
  return resendAt > Date.now() ? resendAt : Date.now() + resendDelay;
};

const fieldOf = {
  sms: VerifyDataKey.sms_code,
  voice: VerifyDataKey.voice_code,
  email: VerifyDataKey.email_code,
} as const;

/**
 * Sends verification codes by text message, call or email, and stores the outcome in `codeSendStore`. Does nothing while another
 * code is being sent.
 *
 * The server refuses to send codes in quick succession. If the user has left the page and returns, the first request therefore
 * looks for a code from the earlier visit:
 *
 * 1. One from before a restart of the app is used instead of a new one, unless it was for a transaction or already entered.
 * 2. If the server refuses to send a new one so soon, the last one is used.
 * 3. If there is none, the request is repeated as soon as the server allows it (`retrySend`).
 */
export const sendCode = (sending: CodeSendRequest, types: VerifyCodeType[]) => {
  const { codeSendStore, purpose, action, isForTransaction, request, textOf, changeCodeId, changeType } =
    sending;
  const previous = codeSendStore.value;
  const [firstType] = types;
  if (previous.state === State.ING || !firstType) return;
  const isFirstRequest = isUnsent(previous);
  const codeKey = purpose && `${types.join()} ${purpose}`;
  const findEarlierCode = (find: (key: string) => SentCode | undefined) =>
    isFirstRequest && codeKey ? find(codeKey) : undefined;
  const reportIds = (ids: CodeIds) => {
    for (const type of types) {
      const id = ids[fieldOf[type]];
      if (id) changeCodeId(id, fieldOf[type]);
    }
  };
  /** Lets the user enter a code from the earlier visit. Unlike a new one, it isn't added to `counts`. */
  const reuseCode = ({ ids }: SentCode, nextAt: number) => {
    reportIds(ids);
    codeSendStore.next({ ...previous, state: State.DONE, hasReusedCode: true, nextAt });
  };
  const codeBeforeRestart = findEarlierCode(takeCodeBeforeRestart);
  if (codeBeforeRestart) {
    reuseCode(codeBeforeRestart, codeBeforeRestart.time + resendDelay);
    return;
  }

  const handleTooEarly = () => {
    const lastCode = findEarlierCode(lastSentCode);
    if (lastCode) {
      reuseCode(lastCode, nextTimeAfterRefusal(lastCode.time));
      return;
    }
    codeSendStore.next({
      ...previous,
      state: State.FAILED,
      // The time of the last code is unknown, or more than a minute ago.
      nextAt: Date.now() + resendDelay,
      // The field calls this at `nextAt`. While the user may be typing a code, no other one is sent automatically.
      retrySend: hasSentCode(previous) ? undefined : () => sendCode(sending, types),
      failure: $st('verification_code_send_too_quick'),
    });
  };

  codeSendStore.next({ ...previous, state: State.ING, failure: undefined, retrySend: undefined });
  request(types, !isFirstRequest).subscribe({
    next: (response) => {
      const counts = { ...previous.counts };
      const ids: CodeIds = {};
      for (const type of types) {
        counts[type] += 1;
        ids[fieldOf[type]] = response[VerifyCodeKey[fieldOf[type]]];
      }
      reportIds(ids);
      if (codeKey) saveSentCode(codeKey, ids, action, isForTransaction);
      changeType?.(fieldOf[firstType]);
      codeSendStore.next({ state: State.DONE, counts, nextAt: Date.now() + resendDelay });
    },
    error: (failure: unknown) => {
      const { code } = readFailure(failure);
      if (code === tooEarlyCode) {
        handleTooEarly();
        return;
      }
      codeSendStore.next({
        ...previous,
        state: State.FAILED,
        retrySend: undefined,
        failure: code === tooManyCode ? $st('verification_code_send_too_max') : textOf(failure),
      });
    },
  });
};
