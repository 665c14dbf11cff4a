import { NavigationRouteContext } from '@react-navigation/native';
import { useContext } from 'react';
import { Constants } from '@/platform/constants';

const isTested = Constants.useBetaApi;
const none: Record<string, unknown> = {};

/** The page that the view is on; nothing outside a page. */
export const useSafeRoute = () => {
  const route = useContext(NavigationRouteContext);
  if (!route && isTested)
    throw new Error("Couldn't find a route object. Is your component inside a screen in a navigator?");
  return route;
};

/** What the page was opened with, for views that are used on many pages. A page reads its own with `useParams`. */
export const useRouteParams = (): Record<string, unknown> =>
  (useSafeRoute()?.params as Record<string, unknown> | undefined) ?? none;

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
