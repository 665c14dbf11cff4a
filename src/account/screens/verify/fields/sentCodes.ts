import type { VerifyCodeKey } from '@/account/verification/vocabulary/codeFields';
import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { minute } from '@/network/clock/spans';
import { md5Encrypt } from '@/network/crypto/md5';
import { StorageUtils } from '@/network/store/StorageUtils';
import { userChange$ } from '@/network/user/userChange';

/** Ids of sent codes, by the field in which the code is submitted. */
export type CodeIds = Partial<Record<keyof typeof VerifyCodeKey, string>>;

export interface SentCode {
  ids: CodeIds;
  time: number;
  /** The action that the code verifies. */
  action?: VerifyCodeAction;
  /** The user has entered the code. Only set in the phone's store, as it only matters after a restart of the app. */
  isUsed?: boolean;
  /** Verifies a transaction, such as a withdrawal, which is lost when the app is closed. */
  isForTransaction?: boolean;
}

// The server refuses to send codes in quick succession, so a form that opens again can use the last code:
// - Sent before a restart of the app, and not entered yet: the form uses it instead of a new one (`takeCodeBeforeRestart`).
// - Sent since the restart, already entered, or for a transaction: the form requests a new code, and uses the last one only if the
//   server refuses to send another (`lastSentCode`).

const key = 'KEY_SENT_CODES';
/** Codes are valid for this many milliseconds. */
const codeLifetime = 5 * minute;

/**
 * Codes that were sent since the app's start, or returned by `takeCodeBeforeRestart`, by purpose. The phone's store has all codes,
 * also those from before a restart, by the hash of their purpose.
 */
const sentCodes = new Map<string, SentCode>();

// Codes are used up by the sign-in, and unfinished actions end with it.
userChange$.subscribe(() => {
  sentCodes.clear();
  StorageUtils.remove(key);
});

const readStoredCodes = () =>
  Object.entries(StorageUtils.getObject<Record<string, SentCode>>(key) ?? {}).filter(
    ([, { time }]) => Date.now() - time < codeLifetime,
  );

/** Called when the codes of a transaction are submitted: the next transaction with the same action needs new ones. */
export const deleteSentCodes = (action: VerifyCodeAction) => {
  for (const [purpose, code] of sentCodes) if (code.action === action) sentCodes.delete(purpose);
  StorageUtils.setObject(
    key,
    Object.fromEntries(readStoredCodes().filter(([, code]) => code.action !== action)),
  );
};

/**
 * Stores the code's id, as phones may close the app while the user reads the message. `purpose`: type, action and address of the
 * code. Only its hash is stored, and the id is useless without the code.
 */
export const saveSentCode = (
  purpose: string,
  ids: CodeIds,
  action?: VerifyCodeAction,
  isForTransaction?: boolean,
) => {
  const code: SentCode = { ids, time: Date.now(), action, isForTransaction };
  sentCodes.set(purpose, code);
  StorageUtils.setObject(key, { ...Object.fromEntries(readStoredCodes()), [md5Encrypt(purpose)]: code });
};

const storedCodeFor = (purpose: string): SentCode | undefined =>
  Object.fromEntries(readStoredCodes())[md5Encrypt(purpose)];

/** The last code for this purpose. Called after the server has refused to send another so soon, so it is recent. */
export const lastSentCode = (purpose: string): SentCode | undefined =>
  sentCodes.get(purpose) ?? storedCodeFor(purpose);

/** A code from before a restart that the user can still enter, so that no new one is needed. Returned only once. */
export const takeCodeBeforeRestart = (purpose: string): SentCode | undefined => {
  // The last code was sent since the restart, or already returned.
  if (sentCodes.has(purpose)) return undefined;
  const code = storedCodeFor(purpose);
  if (!code || code.isUsed || code.isForTransaction) return undefined;
  sentCodes.set(purpose, code);
  return code;
};

/** The action of the latest code. After a reload, it determines to which form the user returns. */
export const lastCodeAction = () =>
  readStoredCodes()
    .map(([, code]) => code)
    .toSorted((a, b) => b.time - a.time)[0]?.action;

/** Called when the user submits codes, except for transactions. After a restart, `takeCodeBeforeRestart` no longer returns them. */
export const markCodesUsed = () =>
  StorageUtils.setObject(
    key,
    Object.fromEntries(readStoredCodes().map(([hash, code]) => [hash, { ...code, isUsed: true }])),
  );
