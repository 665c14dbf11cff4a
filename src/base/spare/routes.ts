// Spare: other ways to open a page with parameters. They belong to the interface of this area, but no page uses them at present:
// pages call `navigate` instead.

import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect } from 'react';
import { goBack, navigateTo } from '@/base/route/navigation';
import { startTiming } from '@/base/route/navigationTiming';
import { useRouteParams } from '@/base/route/routeHooks';
import { randomId } from '@/platform/proof/randomId';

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

/** Routes that were moved, as "A-B", with their replacement. Currently none. */
const movedRoutes: Record<string, string> = {};

/**
 * Replaces the longest known prefix of a route. With "A-B" moved to "X", page A with page B inside becomes page X, and parameters
 * stay.
 */
export const getPageFromMap = (
  route: string,
  params?: object,
  moved = movedRoutes,
): [name: string, params: object | undefined] => {
  // Names of the page and of those inside it, such as ["A", "B", "C"].
  const chain = [route];
  let inner = params;
  for (let screen = screenOf(inner); screen !== undefined; screen = screenOf(inner)) {
    chain.push(screen);
    inner = innerOf(inner);
  }
  for (let length = chain.length; length > 0; length -= 1) {
    const replacement = moved[chain.slice(0, length).join('-')];
    if (replacement === undefined) continue;
    const [name = '', ...screens] = [...replacement.split('-'), ...chain.slice(length)].filter(Boolean);
    return [name, nest(screens, inner)];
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
