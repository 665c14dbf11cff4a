import { NavigationRouteContext } from '@react-navigation/native';
import { createContext, useContext, useEffect, useEffectEvent } from 'react';
import type { TextInputProps } from 'react-native';
import { takeText, typed } from './keptTexts';

const isSecret = ({ secureTextEntry, autoComplete }: TextInputProps) =>
  secureTextEntry === true || /password|one-time|cc-|otp/.test(autoComplete ?? '');

/** Where the user is: the same page for another coin has another address in browsers, and another key on phones. */
const addressOf = (route: { key: string } | undefined) => globalThis.location?.href ?? route?.key ?? '';

/**
 * What a form is for, where its page's address doesn't tell that: an amount of one coin, or a price of one pair, must not come
 * back for another.
 */
export const DraftScope = createContext('');

/** A field of a page, known by its name there, gets back what was typed into it. */
export const useFieldDraft = (field: TextInputProps) => {
  const route = useContext(NavigationRouteContext);
  const lockKey = useContext(DraftScope);
  const label = isSecret(field) ? undefined : field['aria-label'];
  const name = route && label ? `${route.name}/${lockKey}/${label}` : '';
  const { value = '' } = field;
  const giveBack = useEffectEvent(() => {
    const text = name && !value ? takeText(addressOf(route) + name) : undefined;
    if (text) field.onChangeText?.(text);
  });
  useEffect(() => giveBack(), []);
  useEffect(() => {
    if (!name || !value) return undefined;
    const place = addressOf(route) + name;
    typed.set(place, value);
    return () => void typed.delete(place);
  }, [route, name, value]);
};
