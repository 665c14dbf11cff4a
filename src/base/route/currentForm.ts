import { CommonActions } from '@react-navigation/native';
import { discardForwardHistory } from '@/platform/page/forwardHistory';
import { currentPage } from './currentPage';
import type { MainRouterName } from './names';
import { type Arguments, isHome, navigationContainerRef, openInHome, type StackParams } from './navigation';
import { discardEarlierTap } from './navigationTiming';
import { homeMainData } from './openHome';

const openPages = () =>
  navigationContainerRef.isReady() ? navigationContainerRef.getRootState() : undefined;

/**
 * Call this on the current page before it sends something. Once the request may have succeeded, leave the form: it is removed
 * from the history together with the `steps` that led to it, so that "Back" and "Forward" never return to a button that would
 * send again.
 *
 *     const form = currentForm('WalletWithdrawSelectCoinPage');
 *     if (mayHaveSucceeded(await send(choice))) form.leaveFor('TrelmMain', walletHistory());
 *
 * If the user has opened another page meanwhile, that page stays. Both functions return whether the form was still on top.
 */
export const currentForm = (...steps: readonly MainRouterName[]) => {
  const key = openPages()?.routes.at(-1)?.key;
  const page = currentPage();

  const isStep = (name: string) => steps.some((step) => step === name);

  /** Removes the form and its steps. Returns whether it was on top. */
  const remove = (): boolean => {
    const state = openPages();
    const formIndex = state?.routes.findIndex((route) => route.key === key) ?? -1;
    const form = state?.routes[formIndex];
    if (!state || !form) return false;
    const isInFront = formIndex === state.index;
    // A form on a tab of the home page stays open. It empties itself after sending.
    if (isHome(form.name)) return page.isInFront();
    // The last page below the form that isn't one of its steps.
    const originIndex = state.routes.findLastIndex(({ name }, index) => index < formIndex && !isStep(name));
    const kept = state.routes.filter((_, index) => index <= originIndex || index > formIndex);
    navigationContainerRef.resetRoot(
      // No other page is left if the form was opened by a link. The home page then replaces it.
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
    // Keeps the browser's forward button from opening the removed pages.
    discardForwardHistory(count - (openPages()?.routes.length ?? 0));
    return wasInFront;
  };

  return {
    /** Returns to the page that opened the form. */
    leave: () => leave(),
    /** Opens the next page, or returns to it if it is below the form. */
    leaveFor: <Name extends MainRouterName>(name: Name, ...[params]: Arguments<StackParams[Name]>) =>
      leave(() => {
        // An earlier tap must not count as the start of this page's loading time.
        discardEarlierTap();
        const isRemoved = openPages()?.routes.every((route) => route.key !== key);
        // After the removal, the browser's history needs an entry for the home page and one for its tab: `openInHome` adds both.
        // If the form was on a tab, the home page has its entry already.
        if (isHome(name) && isRemoved) openInHome(name, params);
        else navigationContainerRef.dispatch(CommonActions.navigate(name, params, { pop: true }));
      }),
  };
};
