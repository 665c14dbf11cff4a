import { CommonActions } from '@react-navigation/native';
import { dropLeftPages } from '@/platform/page/leftPages';
import { currentPage } from './currentPage';
import type { MainRouterName } from './names';
import { type Arguments, isHome, navigationContainerRef, openInHome, type StackParams } from './navigation';
import { forgetEarlierTap } from './navigationTiming';
import { homeMainData } from './openHome';

const openPages = () =>
  navigationContainerRef.isReady() ? navigationContainerRef.getRootState() : undefined;

/**
 * The page in front, from which something is about to be sent. Once that may have gone out, the form leaves with the `steps` that
 * led to it: no way back ends at a button that would send it again, and neither does a browser's Forward.
 *
 *     const form = currentForm('WalletWithdrawSelectCoinPage');
 *     if (mayHaveSucceeded(await send(choice))) form.leaveFor('TrelmMain', walletHistory());
 *
 * Whoever has opened another page meanwhile stays on that one, and the form goes from below it. Both ways to leave return
 * whether its user was still there.
 */
export const currentForm = (...steps: readonly MainRouterName[]) => {
  const key = openPages()?.routes.at(-1)?.key;
  const page = currentPage();

  const isStep = (name: string) => steps.some((step) => step === name);

  /** Returns whether the form was in front. */
  const remove = (): boolean => {
    const state = openPages();
    const place = state?.routes.findIndex((route) => route.key === key) ?? -1;
    const form = state?.routes[place];
    if (!state || !form) return false;
    const isInFront = place === state.index;
    // A form on one of its tabs empties itself.
    if (isHome(form.name)) return page.isInFront();
    const below = state.routes.findLastIndex(({ name }, at) => at < place && !isStep(name));
    const kept = state.routes.filter((_, at) => at <= below || at > place);
    navigationContainerRef.resetRoot(
      kept.length
        ? { ...state, routes: kept, index: kept.length - 1 }
        : { routes: [{ name: homeMainData.read().name ?? 'main' }] },
    );
    return isInFront;
  };

  const leave = (goOn?: () => void): boolean => {
    const count = openPages()?.routes.length ?? 0;
    const wasInFront = remove();
    if (wasInFront) goOn?.();
    dropLeftPages(count - (openPages()?.routes.length ?? 0));
    return wasInFront;
  };

  return {
    /** Back to where the form was opened. */
    leave: () => leave(),
    /** On to the page that follows, or back to it where it lies below the form. */
    leaveFor: <Name extends MainRouterName>(name: Name, ...[params]: Arguments<StackParams[Name]>) =>
      leave(() => {
        forgetEarlierTap();
        // A form on one of its tabs has left no page behind.
        if (isHome(name) && openPages()?.routes.every((route) => route.key !== key)) openInHome(name, params);
        else navigationContainerRef.dispatch(CommonActions.navigate(name, params, { pop: true }));
      }),
  };
};
