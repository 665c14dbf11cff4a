import { NavigationContext, NavigationRouteContext } from '@react-navigation/native';
import { createContext, useContext, useEffect, useEffectEvent } from 'react';
import type { TextInputProps } from 'react-native';
import { fieldDrafts, takeFieldDraft } from './fieldDrafts';

const isSecret = ({ secureTextEntry, autoComplete }: TextInputProps) =>
  secureTextEntry === true || /password|one-time|cc-|otp/.test(autoComplete ?? '');

/** Address that each page had when it was last visible, by the key of its route. */
const addressByRoute = new Map<string, string>();

/**
 * Returns a function for keys of `fieldDrafts`. They identify the page and its content: in browsers by the address, on phones by the
 * route's key. Call the function again after each render, as the address changes later than the route.
 */
export const useDraftKey = () => {
  const route = useContext(NavigationRouteContext);
  const navigation = useContext(NavigationContext);
  return (name: string): string | undefined => {
    if (!route) return undefined;
    // Each tab exists only once, so its name is enough. Its key and address change after a sign-in.
    if (navigation?.getState().type === 'tab') return `${route.name}/${name}`;
    // If another page covers this one, such as the sign-in page, the browser's address is that of the other page.
    const lastAddress = navigation?.isFocused() === false ? addressByRoute.get(route.key) : undefined;
    const address = lastAddress ?? globalThis.location?.href ?? route.key;
    addressByRoute.set(route.key, address);
    return `${address}${route.name}/${name}`;
  };
};

/** The coin or pair of a form, if the page's address lacks it: the draft for one must not be restored for another. */
export const DraftScope = createContext('');

/** Restores a field's text after a reload or forced sign-out, see `fieldDrafts`. The field is identified by its label. */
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
    fieldDrafts.set(draftKey, value);
    // Before a reload or forced sign-out, `fieldDrafts.ts` has already stored a copy of all drafts.
    return () => void fieldDrafts.delete(draftKey);
  }, [name, value]);
};
