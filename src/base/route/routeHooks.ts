import { NavigationRouteContext } from '@react-navigation/native';
import { useContext } from 'react';
import { Constants } from '@/platform/build/constants';

const isBetaBuild = Constants.useBetaApi;
const noParams: Record<string, unknown> = {};

/** The page that contains the component. Undefined outside of pages, where beta builds throw instead to reveal the mistake. */
export const useSafeRoute = () => {
  const route = useContext(NavigationRouteContext);
  if (!route && isBetaBuild)
    throw new Error("Couldn't find a route object. Is your component inside a screen in a navigator?");
  return route;
};

/** Parameters of the page, for components that several pages use. A page reads its own with `useParams`. */
export const useRouteParams = (): Record<string, unknown> =>
  (useSafeRoute()?.params as Record<string, unknown> | undefined) ?? noParams;
