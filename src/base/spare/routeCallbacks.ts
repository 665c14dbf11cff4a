// Spare: part of this area's interface, but no page uses it at present.

import { useEffect } from 'react';
import { randomId } from '@/platform/proof/randomId';

type Callback = (...values: never[]) => unknown;

const callbacks = new Map<string, Callback>();

/** Stores a function for another page, and returns an id for its parameters, which can only be texts. */
export const setNavigationCallback = (callback: Callback): string => {
  const id = randomId();
  callbacks.set(id, callback);
  return id;
};

export const getNavigationCallback = (id?: string): Callback | undefined =>
  id ? callbacks.get(id) : undefined;

export const removeNavigationCallback = (id?: string) => {
  if (id) callbacks.delete(id);
};

/** Returns the function that another page has stored. It is removed when this page closes. */
export const useRouteCallback = (id?: string): Callback | undefined => {
  useEffect(() => () => removeNavigationCallback(id), [id]);
  return getNavigationCallback(id);
};
