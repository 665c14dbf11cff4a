import { minute } from '@/network/clock/spans';
import { parseStored } from '@/network/store/json';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import { runStore } from '@/platform/store/runStore';

// What is typed outlives a reload that the user didn't ask for, until the page is seen again.

interface Kept {
  texts: Readonly<Record<string, string>>;
  /** After that nobody expects an old text any more. */
  until: number;
}

/** All texts stand in one entry, and go with it. */
const entry = 'kept_texts';
const lifetime = 10 * minute;

/** What stands in the fields of open pages, by their places. `useFieldDraft` fills it. */
export const typed = new Map<string, string>();
const typedNow = (): Kept => ({ texts: Object.fromEntries(typed), until: Date.now() + lifetime });

const keep = ({ texts, until }: Kept) => runStore.set(entry, JSON.stringify({ texts, until }));
// What one user has typed is nothing for the next one.
userChange$.subscribe(() => runStore.remove(entry));

/** Right before the reload. */
export const keepTexts = () => keep(typedNow());

/** What a user had typed who must sign in again. Until they have, it stays in memory: nobody else may find it on the phone. */
let left: (Kept & { owner: string }) | undefined;

/** Called right before a user is signed out against their will, as when the sign-in has run out. */
export const keepTextsFor = (owner: string) => {
  left = { owner, ...typedNow() };
};

/** What has been sent must not come back as if it still had to be. */
export const discardFieldDrafts = () => {
  left = undefined;
};

/** Whoever signs in finds what they had typed. What somebody else had typed is gone for good. */
export const returnTextsTo = (user: string) => {
  if (left?.owner === user) keep(left);
  left = undefined;
};

/** Gives a text back, once. */
export const takeText = (name: string): string | undefined => {
  const kept = parseStored<Kept>(runStore.get(entry));
  if (!isRecord(kept)) return undefined;
  const { [name]: text, ...texts } = kept.texts;
  if (Date.now() >= kept.until) runStore.remove(entry);
  else if (text !== undefined) keep({ texts, until: kept.until });
  return Date.now() < kept.until ? text : undefined;
};
