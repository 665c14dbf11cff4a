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
  addListener: (event: 'state', hear: () => void) => () => void;
}

let router: Router | undefined;

/** The router lends itself: what asks for the page in front also runs where there are no pages. */
export const lendRouter = (lent: Router | undefined) => {
  router = lent;
};

/** Whether a page is in front, or covered by others that lead back to it. One on another tab is neither. */
const isOpen = ({ type, routes, index = routes.length - 1 }: Routes, key: string): boolean =>
  routes.some(
    (route, place) =>
      (place === index || (type === 'stack' && place < index)) &&
      (route.key === key || (route.state !== undefined && isOpen(route.state, key))),
  );

const keyInFront = () => (router?.isReady() ? router.getCurrentRoute()?.key : undefined);

/** The page that is in front now. Work that takes its time knows by it whether its user is still there. */
export const currentPage = () => {
  const key = keyInFront();
  const isLeft = () => {
    const state = router?.isReady() ? router.getRootState() : undefined;
    return key !== undefined && state !== undefined && !isOpen(state, key);
  };
  /** Its user has gone back, or to another tab. A page that was opened above it comes back to it. */
  const left$: Observable<unknown> = router
    ? fromEventPattern(
        (hear) => router?.addListener('state', hear),
        (_, stop?: () => void) => stop?.(),
      ).pipe(filter(isLeft))
    : NEVER;
  return { isInFront: () => keyInFront() === key, left$ };
};
