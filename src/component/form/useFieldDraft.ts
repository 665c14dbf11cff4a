import { NavigationRouteContext } from '@react-navigation/native';
import { createContext, useContext, useEffect, useEffectEvent } from 'react';
import type { TextInputProps } from 'react-native';
import { fieldDrafts, takeFieldDraft } from './fieldDrafts';

const isSecret = ({ secureTextEntry, autoComplete }: TextInputProps) =>
  secureTextEntry === true || /password|one-time|cc-|otp/.test(autoComplete ?? '');

/** Identifies the page and its content. In browsers by the address, on phones by the route's key. */
export const addressOf = (route: { key: string } | undefined) =>
  globalThis.location?.href ?? route?.key ?? '';

/** The coin or pair of a form, if the page's address lacks it: the draft for one must not be restored for another. */
export const DraftScope = createContext('');

/** Restores a field's text after a reload or forced sign-out, see `fieldDrafts`. The field is identified by its label. */
export const useFieldDraft = (field: TextInputProps) => {
  const route = useContext(NavigationRouteContext);
  const scope = useContext(DraftScope);
  const label = isSecret(field) ? undefined : field['aria-label'];
  const name = route && label ? `${route.name}/${scope}/${label}` : '';
  const { value = '' } = field;
  const restoreText = useEffectEvent(() => {
    const text = name && !value ? takeFieldDraft(addressOf(route) + name) : undefined;
    if (text) field.onChangeText?.(text);
  });
  useEffect(() => restoreText(), []);
  useEffect(() => {
    if (!name || !value) return undefined;
    const draftKey = addressOf(route) + name;
    fieldDrafts.set(draftKey, value);
    // Before a reload or forced sign-out, `fieldDrafts.ts` has already stored a copy of all drafts.
    return () => void fieldDrafts.delete(draftKey);
  }, [route, name, value]);
};
