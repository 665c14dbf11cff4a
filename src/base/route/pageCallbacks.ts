import { useEffect } from 'react';
import { randomId } from '@/platform/randomId';

type Callback = (...values: never[]) => unknown;

const callbacks = new Map<string, Callback>();

/** Keeps a function for another page, which gets the id in its parameters: those of a page can be texts only. */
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

/** The function that another page has kept for this one, and which is forgotten when this one closes. */
export const useRouteCallback = (id?: string): Callback | undefined => {
  useEffect(() => () => removeNavigationCallback(id), [id]);
  return getNavigationCallback(id);
};
