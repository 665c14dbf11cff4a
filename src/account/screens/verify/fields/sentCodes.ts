import type { VerifyCodeKey } from '@/account/verification/vocabulary/codeFields';
import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { minute } from '@/network/clock/spans';
import { md5Encrypt } from '@/network/crypto/md5';
import { StorageUtils } from '@/network/store/StorageUtils';
import { userChange$ } from '@/network/user/userChange';

/** Ids of sent codes, by the field in which the code is submitted. */
export type CodeIds = Partial<Record<keyof typeof VerifyCodeKey, string>>;

interface SentCode {
  ids: CodeIds;
  time: number;
  /** The action that the code verifies. */
  action?: VerifyCodeAction;
  /** The user has entered the code. */
  isUsed?: boolean;
  /**
   * Verifies a transaction, such as a withdrawal. When the app is closed, the transaction is lost. After a restart, the next one
   * therefore requests a new code, and only uses this one if the server refuses to send another so soon.
   */
  isForTransaction?: boolean;
}

const key = 'KEY_SENT_CODES';
/** Codes are valid for this many milliseconds. */
const codeLifetime = 5 * minute;

// The server refuses to send codes in quick succession, so earlier ones are used again:
// - `takeUnusedCode` returns a code from before a restart of the app. No new one is requested then.
// - `lastSentCode` returns the last code after the server has refused to send a new one.

/**
 * Codes that were sent since the app's start, or taken over from before by `takeUnusedCode`, by purpose. The store of the phone has
 * these, too, and those from before a restart.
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

/** The last code for this purpose, also from before a restart. Only for when the server refuses to send a new one so soon. */
export const lastSentCode = (purpose: string): SentCode | undefined =>
  sentCodes.get(purpose) ?? storedCodeFor(purpose);

const isUnused = ({ isUsed, isForTransaction }: SentCode) => !isUsed && !isForTransaction;

/** A code from before a restart that the user hasn't entered yet, to use it instead of sending a new one. Returned only once. */
export const takeUnusedCode = (purpose: string): SentCode | undefined => {
  // The latest code isn't from before a restart, or was already returned.
  if (sentCodes.has(purpose)) return undefined;
  const code = storedCodeFor(purpose);
  if (!code || !isUnused(code)) return undefined;
  sentCodes.set(purpose, code);
  return code;
};

/** The action of the latest code. After a reload, it determines to which form the user returns. */
export const lastCodeAction = () =>
  readStoredCodes()
    .map(([, code]) => code)
    .toSorted((a, b) => b.time - a.time)[0]?.action;

/**
 * Called when codes are submitted on the page `TwoStepVerify`: after a restart, `takeUnusedCode` no longer returns them.
 * `lastSentCode` still does, so that they can be entered again if the server refuses to send new ones so soon.
 */
export const markCodesUsed = () =>
  StorageUtils.setObject(
    key,
    Object.fromEntries(readStoredCodes().map(([purpose, code]) => [purpose, { ...code, isUsed: true }])),
  );
