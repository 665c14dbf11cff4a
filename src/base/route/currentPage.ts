import { filter, fromEventPattern, NEVER, type Observable } from 'rxjs';

interface Routes {
  type?: string;
  index?: number;
  routes: readonly { key?: string; state?: Routes }[];
}

interface Router {
  isReady: () => boolean;
  getCurrentRoute: () => { key: string } | undefined;
  getRootState: () => Routes | undefined;
  addListener: (event: 'state', listener: () => void) => () => void;
}

let router: Router | undefined;

/** Called by the router. Without one, as in some tests, the user counts as still on the page. */
export const registerRouter = (newRouter: Router | undefined) => {
  router = newRouter;
};

/** Whether a page is on top, or below others in the same stack. False for pages on other tabs. */
const isOpen = ({ type, routes, index = routes.length - 1 }: Routes, key: string): boolean =>
  routes.some((route, place) => {
    const isBelowTop = type === 'stack' && place < index;
    if (place !== index && !isBelowTop) return false;
    return route.key === key || (route.state !== undefined && isOpen(route.state, key));
  });

const currentKey = () => (router?.isReady() ? router.getCurrentRoute()?.key : undefined);

/** Remembers the current page, so that longer tasks can check whether the user is still there. */
export const currentPage = () => {
  const key = currentKey();
  const isLeft = () => {
    const state = router?.isReady() ? router.getRootState() : undefined;
    return key !== undefined && state !== undefined && !isOpen(state, key);
  };
  /** Emits when the user goes back or to another tab. Unlike `isInFront`, ignores pages that are opened on top. */
  const left$: Observable<unknown> = router
    ? fromEventPattern(
        (listener) => router?.addListener('state', listener),
        (_, stop?: () => void) => stop?.(),
      ).pipe(filter(isLeft))
    : NEVER;
  return { isInFront: () => currentKey() === key, left$ };
};
