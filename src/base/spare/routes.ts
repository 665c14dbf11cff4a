// Spare: part of this area's interface, but no page uses it at present. Pages call `navigate` instead.

// A page can have others inside it. The parameters `{ screen: 'B', params: { id: '1' } }` open its inner page B, with the id.

const screenOf = (params: object | undefined) =>
  params && 'screen' in params && typeof params.screen === 'string' ? params.screen : undefined;

const innerOf = (params: object | undefined) =>
  params && 'params' in params && typeof params.params === 'object' && params.params !== null
    ? params.params
    : undefined;

interface PagePath {
  /** Names of the page and of those inside it, such as ["A", "B", "C"]. */
  names: string[];
  innermostParams: object | undefined;
}

const toPath = (name: string, params: object | undefined): PagePath => {
  const screen = screenOf(params);
  if (screen === undefined) return { names: [name], innermostParams: params };
  const { names, innermostParams } = toPath(screen, innerOf(params));
  return { names: [name, ...names], innermostParams };
};

/** The reverse of `toPath`. */
const toRoute = ({ names, innermostParams }: PagePath): [name: string, params: object | undefined] => {
  const [name = '', ...screens] = names;
  const params = screens.reduceRight<object | undefined>(
    (inner, screen) => ({ screen, params: inner }),
    innermostParams,
  );
  return [name, params];
};

/** "A.B.C" opens page A with page B inside, and in that page C with the parameters. */
export const readDottedRoute = (route: string, params?: object) =>
  toRoute({ names: route.split('.'), innermostParams: params });

/** Replacements of pages that were moved. Currently none. Unlike in dotted routes, "A-B" is page B inside page A. */
const movedRoutes: Record<string, string> = {};

/**
 * Returns the new place of a page that was moved, else the same route. For example, if `moved` is `{ 'A-B': 'X' }`:
 *
 *     getPageFromMap('A', { screen: 'B', params: { screen: 'C', params: { id: '1' } } }, moved);
 *     // ['X', { screen: 'C', params: { id: '1' } }]
 */
export const getPageFromMap = (
  route: string,
  params?: object,
  moved = movedRoutes,
): [name: string, params: object | undefined] => {
  const { names, innermostParams } = toPath(route, params);
  // The most specific replacement applies: "A-B-C" before "A-B".
  for (let length = names.length; length > 0; length -= 1) {
    const replacement = moved[names.slice(0, length).join('-')];
    if (replacement === undefined) continue;
    const newNames = [...replacement.split('-'), ...names.slice(length)].filter(Boolean);
    return toRoute({ names: newNames, innermostParams });
  }
  return [route, params];
};
