import { createContext, use, useEffect, useLayoutEffect, useState } from 'react';
import { parseStored } from '@/network/store/json';
import { openFieldTexts, readFieldDraft, takeFieldDraft } from './fieldDrafts';
import { useDraftKey } from './useDraftKey';

/** The latest choices by name. Provided by `FormScope`. */
export const Choices = createContext<Map<string, unknown> | undefined>(undefined);

/** Creates the choices of a `FormScope`. After a reload of the page, they are those from before. */
export const useRestoredChoices = () => {
  const draftKeyOf = useDraftKey();
  const [draftKey] = useState(() => draftKeyOf('choices'));
  const [choices] = useState(() => {
    const stored = draftKey && parseStored<Record<string, unknown>>(readFieldDraft(draftKey));
    return new Map(Object.entries(stored || {}));
  });
  // Stored choices are restored only once.
  useEffect(() => {
    if (draftKey) takeFieldDraft(draftKey);
  }, [draftKey]);
  return choices;
};

/** Saves the current values of choices, by name, for the next form and for a reload of the page. */
export const useSavedChoices = (chosen: Readonly<Record<string, unknown>>) => {
  const choices = use(Choices);
  const draftKeyOf = useDraftKey();
  // Also saves initial values: the direction of a copied bot stays for another pair.
  useLayoutEffect(() => {
    for (const [name, value] of Object.entries(chosen)) choices?.set(name, value);
  });
  // Like the texts of open fields, choices are stored right before a reload.
  useEffect(() => {
    const draftKey = choices && draftKeyOf('choices');
    if (!draftKey) return undefined;
    openFieldTexts.set(draftKey, JSON.stringify(Object.fromEntries(choices)));
    return () => void openFieldTexts.delete(draftKey);
  });
};
