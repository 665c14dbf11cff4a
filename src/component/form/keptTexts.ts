import { minute } from '@/network/clock/spans';
import { userChange$ } from '@/network/user/userChange';
import { runStore } from '@/platform/store/runStore';

// What is typed outlives a reload that the user didn't ask for, until the page is seen again.

const keyOf = (name: string) => `kept_text/${name}`;
const endKey = 'kept_texts_until';
/** Milliseconds after which nobody expects an old text any more. */
const lifetime = 10 * minute;

/** What stands in the fields of open pages, by their places. `useKeptText` fills it. */
export const typed = new Map<string, string>();
// What one user has typed is nothing for the next one.
userChange$.subscribe(() => runStore.remove(endKey));

/** Right before the reload. */
export const keepTexts = () => {
  for (const [name, text] of typed) runStore.set(keyOf(name), text);
  runStore.set(endKey, String(Date.now() + lifetime));
};

/** What a user had typed who must sign in again. It stays in memory alone: nobody else may find it on the phone. */
let left: { owner: string; texts: ReadonlyMap<string, string>; until: number } | undefined;

/** Called right before a user is signed out against their will, as when the sign-in has run out. */
export const keepTextsFor = (owner: string) => {
  left = { owner, texts: new Map(typed), until: Date.now() + lifetime };
};

/** What has been sent must not come back as if it still had to be. */
export const dropLeftTexts = () => {
  left = undefined;
};

/** Whoever signs in finds what they had typed. What somebody else had typed is gone for good. */
export const returnTextsTo = (user: string) => {
  if (left?.owner === user && Date.now() < left.until) {
    for (const [name, text] of left.texts) runStore.set(keyOf(name), text);
    runStore.set(endKey, String(left.until));
  }
  left = undefined;
};

/** Gives a text back, once. */
export const takeText = (name: string): string | undefined => {
  const text = runStore.get(keyOf(name));
  runStore.remove(keyOf(name));
  return Date.now() < Number(runStore.get(endKey)) ? text : undefined;
};
