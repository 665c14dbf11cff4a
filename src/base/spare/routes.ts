import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect } from 'react';
import { goBack, navigateTo } from '@/base/route/navigation';
import { startTiming } from '@/base/route/navigationTiming';
import { useRouteParams } from '@/base/route/routeHooks';
import { randomId } from '@/platform/proof/randomId';

// Spare: other ways to open a page and to hand it something. Pages use `navigate` and their `routes.ts`.

const screenOf = (params: object | undefined) =>
  params && 'screen' in params && typeof params.screen === 'string' ? params.screen : undefined;

const innerOf = (params: object | undefined) =>
  params && 'params' in params && typeof params.params === 'object' && params.params !== null
    ? params.params
    : undefined;

const nest = (names: string[], params: object | undefined) =>
  names.reduceRight<object | undefined>((inner, screen) => ({ screen, params: inner }), params);

/** "A.B.C" is page A, in it page B, and in that page C, which gets the parameters. */
export const readDottedRoute = (
  route: string,
  params?: object,
): [name: string, params: object | undefined] => {
  const [name = '', ...inner] = route.split('.');
  return [name, nest(inner, params)];
};

/** Routes that have moved, as chains "A-B" with the chain that replaces them. None has moved yet. */
const movedRoutes: Record<string, string> = {};

/** Where a page is today: the longest known beginning of the route is replaced, the rest stays. */
export const getPageFromMap = (
  route: string,
  params?: object,
  moved = movedRoutes,
): [name: string, params: object | undefined] => {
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

/** The page's navigation, which remembers when it began, for the page that opens to tell how long it took. */
export const useNavigationPerf = () => {
  const page = useContext(NavigationContext);
  return {
    navigate: navigateTimed,
    goBack,
    setOptions: (options: { title?: string }) => page?.setOptions(options),
  };
};

/** Each value from the page's parameters, or else from the view's own properties, or else from the defaults. */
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
