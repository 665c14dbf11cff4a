// Spare: other ways to open a page with parameters. They belong to the interface of this area, but no page uses them at present:
// pages call `navigate` instead.

import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect } from 'react';
import { goBack, navigateTo } from '@/base/route/navigation';
import { startTiming } from '@/base/route/navigationTiming';
import { useRouteParams } from '@/base/route/routeHooks';
import { randomId } from '@/platform/proof/randomId';

// A page can have others inside it. The parameters `{ screen: 'B', params: { id: '1' } }` open its inner page B, with the id.

const screenOf = (params: object | undefined) =>
  params && 'screen' in params && typeof params.screen === 'string' ? params.screen : undefined;

const innerOf = (params: object | undefined) =>
  params && 'params' in params && typeof params.params === 'object' && params.params !== null
    ? params.params
    : undefined;

const nest = (names: string[], params: object | undefined) =>
  names.reduceRight<object | undefined>((inner, screen) => ({ screen, params: inner }), params);

/** "A.B.C" opens page A with page B inside, and in that page C with the parameters. */
export const readDottedRoute = (
  route: string,
  params?: object,
): [name: string, params: object | undefined] => {
  const [name = '', ...inner] = route.split('.');
  return [name, nest(inner, params)];
};

/** Replacements of pages that were moved. "A-B" is page B inside page A. Currently none. */
const movedRoutes: Record<string, string> = {};

/**
 * Returns the new place of a page that was moved, else the same route. If "A-B" has moved to "X", page B inside page A becomes
 * page X, and page C inside that page B becomes page C inside X. The parameters of the innermost page stay.
 */
export const getPageFromMap = (
  route: string,
  params?: object,
  moved = movedRoutes,
): [name: string, params: object | undefined] => {
  // Names of the page and of those inside it, such as ["A", "B", "C"].
  const names = [route];
  let innermostParams = params;
  for (let screen = screenOf(params); screen !== undefined; screen = screenOf(innermostParams)) {
    names.push(screen);
    innermostParams = innerOf(innermostParams);
  }
  // The most specific replacement applies: "A-B-C" before "A-B".
  for (let length = names.length; length > 0; length -= 1) {
    const replacement = moved[names.slice(0, length).join('-')];
    if (replacement === undefined) continue;
    const [name = '', ...screens] = [...replacement.split('-'), ...names.slice(length)].filter(Boolean);
    return [name, nest(screens, innermostParams)];
  }
  return [route, params];
};

const navigateTimed = (name: string, params?: object) => {
  startTiming();
  navigateTo(name, params);
};

/** Navigation that records the start time, so that the opened page can report its duration. */
export const useNavigationPerf = () => {
  const page = useContext(NavigationContext);
  return {
    navigate: navigateTimed,
    goBack,
    setOptions: (options: { title?: string }) => page?.setOptions(options),
  };
};

/** Reads each value from the parameters of the page, then from the component's props, then from the defaults. */
export const useRouteParamsWithProps = <Values extends object>(
  props: Partial<Values>,
  keys: readonly (keyof Values & string)[],
  defaults?: Partial<Values>,
): Partial<Values> => {
  const params = useRouteParams();
  const valueOf = (key: keyof Values & string) => params[key] ?? props[key] ?? defaults?.[key];
  return Object.fromEntries(keys.map((key) => [key, valueOf(key)])) as Partial<Values>;
};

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
