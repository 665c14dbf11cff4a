import { createContext, useContext, useEffect, useEffectEvent } from 'react';
import type { TextInputProps } from 'react-native';
import { openFieldTexts, takeFieldDraft } from './fieldDrafts';
import { useDraftKey } from './useDraftKey';

const isSecret = ({ secureTextEntry, autoComplete }: TextInputProps) =>
  secureTextEntry === true || /password|one-time|cc-|otp/.test(autoComplete ?? '');

/** The coin or pair of a form, if the page's address lacks it: the draft for one must not be restored for another. */
export const DraftScope = createContext('');

/**
 * Restores a field's text after a reload or forced sign-out. Right before these, `fieldDrafts.ts` stores the texts of all open
 * fields. The field is identified by its label.
 */
export const useFieldDraft = (field: TextInputProps) => {
  const scope = useContext(DraftScope);
  const label = isSecret(field) ? undefined : field['aria-label'];
  const name = label && `${scope}/${label}`;
  const { value = '' } = field;
  const draftKeyOf = useEffectEvent(useDraftKey());
  const restoreText = useEffectEvent(() => {
    if (!name || value) return;
    const draftKey = draftKeyOf(name);
    const text = draftKey && takeFieldDraft(draftKey);
    if (text) field.onChangeText?.(text);
  });
  useEffect(() => restoreText(), []);
  useEffect(() => {
    if (!name || !value) return undefined;
    const draftKey = draftKeyOf(name);
    if (!draftKey) return undefined;
    openFieldTexts.set(draftKey, value);
    return () => void openFieldTexts.delete(draftKey);
  }, [name, value]);
};
