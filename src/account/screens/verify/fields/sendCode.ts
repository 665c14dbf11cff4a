import type { Observable } from 'rxjs';
import { readFailure } from '@/account/errors/accountFailure';
import { VerifyCodeKey, VerifyDataKey } from '@/account/verification/vocabulary/codeFields';
import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import type { VerifyCodeType } from '@/account/verification/vocabulary/VerifyCodeType';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { minute } from '@/network/clock/spans';
import { State } from '@/network/store/RuntimeStateManager';
import type { SendingsStore } from './sendings';
import { type CodeIds, keepSentCode, lastSentCode, unusedCode } from './sentCodes';

/** What a field tells its page. */
export interface CodeListener {
  /** A code was sent: its id, and the field in which its answer travels. */
  changeCodeId: (codeId: string, field: keyof typeof VerifyCodeKey) => void;
  /** Another kind of code is asked for now. */
  changeType?: (field: VerifyDataKey) => void;
}

export interface Sending extends CodeListener {
  sendings: SendingsStore;
  /** Names what the code is for and where it goes, for fields that can be opened anew while a code still counts. */
  purpose?: string;
  /** What the user confirms with the code. */
  action?: VerifyCodeAction;
  /** The code confirms a transaction, which ends with the app. */
  isForTransaction?: boolean;
  request: (types: VerifyCodeType[], isResend: boolean) => Observable<Record<string, string>>;
  /** The text of a failure that all fields do not tell alike; nothing when the user has been told already. */
  textOf: (failure: unknown) => string | undefined;
}

/** Between two codes, in milliseconds. */
const pause = minute;
const tooQuick = -4;
const tooMany = -109925;

const sharedTexts: Partial<Record<number, PlainMessageId>> = {
  [tooQuick]: 'verification_code_send_too_quick',
  [tooMany]: 'verification_code_send_too_max',
};

const fieldOf = {
  sms: VerifyDataKey.sms_code,
  voice: VerifyDataKey.voice_code,
  email: VerifyDataKey.email_code,
} as const;

/** Has codes sent, and keeps what came of it. A code is never asked for while another one is on its way. */
export const sendCode = (sending: Sending, types: VerifyCodeType[]) => {
  const { sendings, purpose, action, isForTransaction, request, textOf, changeCodeId, changeType } = sending;
  const before = sendings.value;
  const [main] = types;
  if (before.state === State.ING || !main) return;
  const isFirst = before.state === State.UNKNOWN;
  const name = purpose && `${types.join()} ${purpose}`;
  const tellIds = (ids: CodeIds) => {
    for (const type of types) {
      const id = ids[fieldOf[type]];
      if (id) changeCodeId(id, fieldOf[type]);
    }
  };
  const unused = isFirst && name ? unusedCode(name) : undefined;
  if (unused) {
    tellIds(unused.ids);
    sendings.next({ ...before, state: State.DONE, nextAt: unused.time + pause });
    return;
  }
  sendings.next({ ...before, state: State.ING, failure: undefined, sendPutOff: undefined });
  request(types, !isFirst).subscribe({
    next: (reply) => {
      const counts = { ...before.counts };
      const ids: CodeIds = {};
      for (const type of types) {
        counts[type] += 1;
        ids[fieldOf[type]] = reply[VerifyCodeKey[fieldOf[type]]];
      }
      tellIds(ids);
      if (name) keepSentCode(name, ids, action, isForTransaction);
      changeType?.(fieldOf[main]);
      sendings.next({ state: State.DONE, counts, nextAt: Date.now() + pause });
    },
    error: (failure: unknown) => {
      const { code } = readFailure(failure);
      const known = name ? lastSentCode(name) : undefined;
      if (code === tooQuick && isFirst && known) {
        tellIds(known.ids);
        const free = known.time + pause;
        // Where that has passed, the servers wait for longer than the app knows.
        sendings.next({
          ...before,
          state: State.DONE,
          nextAt: free > Date.now() ? free : Date.now() + pause,
        });
        return;
      }
      const sharedText = sharedTexts[code];
      const isTooQuick = code === tooQuick;
      // Who has a code already may be typing it: only they ask for another one.
      const hasCode = before.state === State.DONE || Object.values(before.counts).some(Boolean);
      sendings.next({
        ...before,
        state: State.FAILED,
        nextAt: isTooQuick ? Date.now() + pause : before.nextAt,
        sendPutOff: isTooQuick && !hasCode ? () => sendCode(sending, types) : undefined,
        failure: sharedText ? $st(sharedText) : textOf(failure),
      });
    },
  });
};
