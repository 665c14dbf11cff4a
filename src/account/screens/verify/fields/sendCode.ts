import type { Observable } from 'rxjs';
import { readFailure } from '@/account/errors/accountFailure';
import { VerifyCodeKey, VerifyDataKey } from '@/account/verification/vocabulary/codeFields';
import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import type { VerifyCodeType } from '@/account/verification/vocabulary/VerifyCodeType';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { minute } from '@/network/clock/spans';
import { State } from '@/network/store/RuntimeStateManager';
import { type CodeSendStore, isUnsent } from './codeSendState';
import { type CodeIds, lastSentCode, saveSentCode, takeUnusedCode } from './sentCodes';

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
  /** Transactions don't survive a restart of the app, so their codes don't either. */
  isForTransaction?: boolean;
  /**
   * Requests new codes. The response contains their ids, in the fields of `VerifyCodeKey`. `isResend`: true after any earlier
   * attempt, even a failed one.
   */
  request: (types: VerifyCodeType[], isResend: boolean) => Observable<Record<string, string>>;
  /** Text for errors that `sharedTexts` lacks. Undefined if the error was already shown. */
  textOf: (failure: unknown) => string | undefined;
}

/** Milliseconds between two codes. */
const resendDelay = minute;
const tooEarlyCode = -4;
const tooManyCode = -109925;

const sharedTexts: Partial<Record<number, PlainMessageId>> = {
  [tooEarlyCode]: 'verification_code_send_too_quick',
  [tooManyCode]: 'verification_code_send_too_max',
};

/**
 * Time from which the user can request another code, after the server has refused one as too early. `sentAt`: time of the last
 * code. If the usual delay has passed since then, the server's delay is longer, so the user waits once more.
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
 * The server refuses to send codes in quick succession. If the user has left the page and returns, the code from before is
 * therefore used again: without a request if it is from before a restart of the app (`takeUnusedCode`), otherwise after the
 * server has refused a new one (`lastSentCode`).
 */
export const sendCode = (sending: CodeSendRequest, types: VerifyCodeType[]) => {
  const { codeSendStore, purpose, action, isForTransaction, request, textOf, changeCodeId, changeType } =
    sending;
  const previous = codeSendStore.value;
  const [firstType] = types;
  if (previous.state === State.ING || !firstType) return;
  /** No code was requested for this field yet. */
  const isFirst = isUnsent(previous);
  const codeKey = purpose && `${types.join()} ${purpose}`;
  const reportIds = (ids: CodeIds) => {
    for (const type of types) {
      const id = ids[fieldOf[type]];
      if (id) changeCodeId(id, fieldOf[type]);
    }
  };
  const storedCode = isFirst && codeKey ? takeUnusedCode(codeKey) : undefined;
  if (storedCode) {
    reportIds(storedCode.ids);
    codeSendStore.next({ ...previous, state: State.DONE, nextAt: storedCode.time + resendDelay });
    return;
  }
  codeSendStore.next({ ...previous, state: State.ING, failure: undefined, retrySend: undefined });
  request(types, !isFirst).subscribe({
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
      const isTooEarly = code === tooEarlyCode;
      const lastCode = codeKey ? lastSentCode(codeKey) : undefined;
      // The code from an earlier visit of the page can still be used.
      if (isTooEarly && isFirst && lastCode) {
        reportIds(lastCode.ids);
        codeSendStore.next({ ...previous, state: State.DONE, nextAt: nextTimeAfterRefusal(lastCode.time) });
        return;
      }
      const sharedText = sharedTexts[code];
      // If the request was too early, the field calls `retrySend` when the delay has passed. But not if the user has received an
      // earlier code, and may be typing it.
      const hasCode = previous.state === State.DONE || Object.values(previous.counts).some(Boolean);
      codeSendStore.next({
        ...previous,
        state: State.FAILED,
        nextAt: isTooEarly ? Date.now() + resendDelay : previous.nextAt,
        retrySend: isTooEarly && !hasCode ? () => sendCode(sending, types) : undefined,
        failure: sharedText ? $st(sharedText) : textOf(failure),
      });
    },
  });
};
