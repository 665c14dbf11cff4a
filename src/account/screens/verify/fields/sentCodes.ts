import type { VerifyCodeKey } from '@/account/verification/vocabulary/codeFields';
import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { minute } from '@/network/clock/spans';
import { md5Encrypt } from '@/network/crypto/md5';
import { StorageUtils } from '@/network/store/StorageUtils';
import { userChange$ } from '@/network/user/userChange';

/** By the field in which the code travels. */
export type CodeIds = Partial<Record<keyof typeof VerifyCodeKey, string>>;

interface SentCode {
  ids: CodeIds;
  time: number;
  /** What the user was about to do. */
  action?: VerifyCodeAction;
  /** The user has entered it. */
  isUsed?: boolean;
  /** Another transaction takes it only while the servers send no new one. */
  isForTransaction?: boolean;
}

const key = 'KEY_SENT_CODES';
/** Milliseconds after which a new code is the better one. */
const lifetime = 5 * minute;

/** Since the app was started: whoever leaves a page and comes back has its code still. */
const sent = new Map<string, SentCode>();

// What has signed somebody in is used up, and what they were about to do ends with them.
userChange$.subscribe(() => {
  sent.clear();
  StorageUtils.remove(key);
});

const readKept = () =>
  Object.entries(StorageUtils.getObject<Record<string, SentCode>>(key) ?? {}).filter(
    ([, { time }]) => Date.now() - time < lifetime,
  );

/** The next transaction takes codes of its own. */
export const forgetEnteredCodes = (action: VerifyCodeAction) => {
  for (const [purpose, code] of sent) if (code.action === action) sent.delete(purpose);
  StorageUtils.setObject(key, Object.fromEntries(readKept().filter(([, code]) => code.action !== action)));
};

/**
 * Phones end apps and pages while their user looks at the mail: what was sent outlives that. Nobody can read there who it
 * was for, and an id is worth nothing without its code.
 */
export const keepSentCode = (
  purpose: string,
  ids: CodeIds,
  action?: VerifyCodeAction,
  isForTransaction?: boolean,
) => {
  const code: SentCode = { ids, time: Date.now(), action, isForTransaction };
  sent.set(purpose, code);
  StorageUtils.setObject(key, { ...Object.fromEntries(readKept()), [md5Encrypt(purpose)]: code });
};

const keptCode = (purpose: string): SentCode | undefined =>
  Object.fromEntries(readKept())[md5Encrypt(purpose)];

/** What was sent last, be it before the app or its page was loaded anew. */
export const lastSentCode = (purpose: string): SentCode | undefined => sent.get(purpose) ?? keptCode(purpose);

const isUnused = ({ isUsed, isForTransaction }: SentCode) => !isUsed && !isForTransaction;

/** The code that the user has got already, and not entered, when the app or its page is loaded anew. */
export const unusedCode = (purpose: string): SentCode | undefined => {
  if (sent.has(purpose)) return undefined;
  const code = keptCode(purpose);
  if (!code || !isUnused(code)) return undefined;
  sent.set(purpose, code);
  return code;
};

export const hasUnusedCode = () => readKept().some(([, code]) => isUnused(code));

/** What the latest code was for: it tells where a user came from whose page was loaded anew. */
export const lastCodeAction = () =>
  readKept()
    .map(([, code]) => code)
    .toSorted((a, b) => b.time - a.time)[0]?.action;

/** An entered code may be used up. */
export const forgetUnusedCodes = () =>
  StorageUtils.setObject(
    key,
    Object.fromEntries(readKept().map(([purpose, code]) => [purpose, { ...code, isUsed: true }])),
  );
