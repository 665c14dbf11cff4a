import { minute } from '@/network/clock/spans';
import { parseStored } from '@/network/store/json';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import { runStore } from '@/platform/store/runStore';

// Keeps typed texts when a form disappears without the user's doing: during a reload by the app, and after a forced sign-out.
// `useFieldDraft` restores them when the form appears again.

interface StoredDrafts {
  texts: Readonly<Record<string, string>>;
  /** Expiry in milliseconds. */
  until: number;
}

/** All texts are stored in one entry and expire together. */
const storageKey = 'kept_texts';
const lifetime = 10 * minute;

/** Current texts of fields on open pages, by the keys of `useDraftKey`. Stored only by the functions below. */
export const openFieldTexts = new Map<string, string>();
const currentDrafts = (): StoredDrafts => ({
  texts: Object.fromEntries(openFieldTexts),
  until: Date.now() + lifetime,
});

/** Doesn't store the owner, which `draftsOfUser` has in addition. */
const store = ({ texts, until }: StoredDrafts) => runStore.set(storageKey, JSON.stringify({ texts, until }));
// Drafts must not be visible to the next user.
userChange$.subscribe(() => runStore.remove(storageKey));

/** Call this right before a reload. */
export const saveFieldDrafts = () => store(currentDrafts());

/** Drafts of a user who must sign in again. In memory only, so that nobody else can read them on the device. */
let draftsOfUser: (StoredDrafts & { owner: string }) | undefined;

/** Call this right before a forced sign-out, such as after an expired sign-in. */
export const saveFieldDraftsFor = (owner: string) => {
  draftsOfUser = { owner, ...currentDrafts() };
};

/**
 * Discards the drafts of an expired sign-in. Call this after sending a form: the sign-in may have expired during the request, and
 * the sent text must not reappear.
 */
export const discardFieldDrafts = () => {
  draftsOfUser = undefined;
};

/**
 * Restores the drafts if the same user signs in, and discards them otherwise. Call this after `userChange$` has emitted, as that
 * deletes stored drafts.
 */
export const restoreFieldDraftsFor = (user: string) => {
  if (draftsOfUser?.owner === user) store(draftsOfUser);
  draftsOfUser = undefined;
};

const readStored = (): StoredDrafts | undefined => {
  const drafts = parseStored<StoredDrafts>(runStore.get(storageKey));
  return isRecord(drafts) && Date.now() < drafts.until ? drafts : undefined;
};

/** Whether there are stored drafts whose form hasn't appeared again yet. */
export const hasFieldDrafts = (): boolean => Object.keys(readStored()?.texts ?? {}).length > 0;

/** Returns the stored text of a key of `openFieldTexts`. */
export const readFieldDraft = (name: string): string | undefined => readStored()?.texts[name];

/** Like `readFieldDraft`, but removes the text. */
export const takeFieldDraft = (name: string): string | undefined => {
  const drafts = readStored();
  if (!drafts) runStore.remove(storageKey);
  const { [name]: text, ...texts } = drafts?.texts ?? {};
  if (drafts && text !== undefined) store({ texts, until: drafts.until });
  return text;
};
