/*
 * Removes the parameters that no area lists in `addressParams` from every route of a navigation
 * state, nested ones included, before React Navigation turns the state into an address.
 */
import { getPathFromState } from '@react-navigation/native';
import { areas } from '../areas';

type PathState = Parameters<typeof getPathFromState>[0];

const addressParams = new Map(areas.flatMap((area) => Object.entries(area.addressParams ?? {})));

const withPublicParams = ({ name, params, state, ...route }: PathState['routes'][number]) => {
  // A page without an entry in `addressParams` loses all of its parameters, as `undefined` counts
  // as no match.
  const shown = Object.entries(params ?? {}).filter(([key]) => addressParams.get(name)?.includes(key));
  return {
    ...route,
    name,
    params: shown.length ? Object.fromEntries(shown) : undefined,
    state: state && withoutSecrets(state),
  };
};

const withoutSecrets = (state: PathState): PathState =>
  ({ ...state, routes: state.routes.map(withPublicParams) }) as PathState;

/** The address of the page that is shown, with what it may tell of the page's parameters. */
export const addressOf: typeof getPathFromState = (state, options) =>
  getPathFromState(withoutSecrets(state), options);
