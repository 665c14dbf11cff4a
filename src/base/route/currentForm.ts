import { CommonActions } from '@react-navigation/native';
import { discardForwardHistory } from '@/platform/page/forwardHistory';
import { currentPage } from './currentPage';
import type { MainRouterName } from './names';
import { type Arguments, isHome, navigationContainerRef, openInHome, type StackParams } from './navigation';
import { discardEarlierTap } from './navigationTiming';
import { homeMainData } from './openHome';

const openPages = () =>
  navigationContainerRef.isReady() ? navigationContainerRef.getRootState() : undefined;
const pageCount = () => openPages()?.routes.length ?? 0;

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
  const form = openPages()?.routes.at(-1);
  /** A form on a tab of the home page isn't removed, as the tab stays open. It empties itself after sending. */
  const isOnTab = form !== undefined && isHome(form.name);
  const tab = currentPage();

  const isStep = (name: string) => steps.some((step) => step === name);

  /** Removes the form and its steps. Returns whether it was on top. */
  const remove = (): boolean => {
    const state = openPages();
    const formIndex = state?.routes.findIndex(({ key }) => key === form?.key) ?? -1;
    // The user has already closed the form.
    if (!state || formIndex === -1) return false;
    // The last page below the form that isn't one of its steps.
    const originIndex = state.routes.findLastIndex(({ name }, index) => index < formIndex && !isStep(name));
    const kept = state.routes.filter((_, index) => index <= originIndex || index > formIndex);
    navigationContainerRef.resetRoot(
      // No other page is left if the form was opened by a link. The home page then replaces it.
      kept.length
        ? { ...state, routes: kept, index: kept.length - 1 }
        : { routes: [{ name: homeMainData.read().name ?? 'main' }] },
    );
    return formIndex === state.index;
  };

  const leave = (openNext?: () => void): boolean => {
    const earlierCount = pageCount();
    const wasInFront = isOnTab ? tab.isInFront() : remove();
    if (wasInFront) openNext?.();
    // The browser's history still has entries for the closed pages. Its forward button must not open them.
    discardForwardHistory(earlierCount - pageCount());
    return wasInFront;
  };

  return {
    /** Returns to the page that opened the form. A form on a tab stays open. */
    leave: () => leave(),
    /** Opens the next page, or returns to it if it is below the form. */
    leaveFor: <Name extends MainRouterName>(name: Name, ...[params]: Arguments<StackParams[Name]>) =>
      leave(() => {
        // An earlier tap must not count as the start of this page's loading time.
        discardEarlierTap();
        const opensHomeFromAbove = isHome(name) && !isOnTab;
        // `openInHome` also adds the home page to the browser's history. If the form was on one of its tabs, it is already there.
        if (opensHomeFromAbove) openInHome(name, params);
        else navigationContainerRef.dispatch(CommonActions.navigate(name, params, { pop: true }));
      }),
  };
};
