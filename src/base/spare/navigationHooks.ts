// Spare: part of this area's interface, but no page uses it at present. Pages call `navigate` and `useRouteParams` instead.

import { NavigationContext } from '@react-navigation/native';
import { useContext } from 'react';
import { goBack, navigateTo } from '@/base/route/navigation';
import { startTiming } from '@/base/route/navigationTiming';
import { useRouteParams } from '@/base/route/routeHooks';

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
