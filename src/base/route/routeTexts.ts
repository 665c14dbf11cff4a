/** A page with the page inside it that is meant, to any depth. */
export interface NestedParams {
  screen?: string;
  params?: NestedParams | object;
}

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
