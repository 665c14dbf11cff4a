import { focusWhenEnabled, isControlFocused } from './lastFocused.web';

/** The last focused control of each page. */
const lastControls = new Map<string, HTMLElement>();

/**
 * Restores the keyboard focus when the user returns to a page. `openPages` returns the keys of open pages, with the current one
 * last. Call the returned function after each navigation.
 */
export const restorePageFocus = (openPages: () => readonly string[]) => {
  globalThis.document?.addEventListener('focusin', ({ target }) => {
    const page = openPages().at(-1);
    // Skip sheets, which are closed when the user returns.
    if (page && target instanceof HTMLElement && !target.closest('[role=dialog], [role=menu]'))
      lastControls.set(page, target);
  });
  return () => {
    const pages = openPages();
    for (const page of lastControls.keys()) if (!pages.includes(page)) lastControls.delete(page);
    const control = lastControls.get(pages.at(-1) ?? '');
    // Skip text fields, as focusing them opens the keyboard on phones.
    if (control && !isControlFocused() && !control.matches('input, textarea')) focusWhenEnabled(control);
  };
};
