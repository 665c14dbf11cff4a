import { focusScreenReader } from './focusScreenReader.web';
import { focusWhenEnabled, lastFocused } from './lastFocused.web';

const isVisible = (name: HTMLElement) => Boolean(name.textContent) && !name.closest('[aria-hidden=true]');
/** The first visible element that matches a selector. */
const findVisible = (name: string) => [...document.querySelectorAll<HTMLElement>(name)].find(isVisible);

/** While a dialog is open, it keeps the focus. It returns it when it closes, but the control that opened it may be gone. */
const isInDialog = () => document.activeElement?.closest('[role=dialog]') != null;

/** Hidden elements lose the focus only a moment later. */
const isNothingFocused = () => {
  const { activeElement, body } = document;
  return !activeElement || activeElement === body || activeElement.closest('[aria-hidden=true]') !== null;
};

/** Pages without a heading are named after their search field, or their first section. */
const findSectionName = () => {
  const search = [...document.querySelectorAll('[role=searchbox]')].find(
    (field) => !field.closest('[aria-hidden=true]'),
  );
  const parts = [...document.querySelectorAll<HTMLElement>('h2')];
  return (
    search?.getAttribute('aria-label') ??
    parts.find((part) => isVisible(part) && !part.closest('[role=dialog]'))?.textContent
  );
};

let stopObserving = () => {};

/**
 * Browsers don't notice a change of the page. Sets the window's title, and moves the focus to the heading of a newly opened
 * page. `isOpened` is false when the app starts: the focus then stays where it is.
 */
export const setPageTitle = (app: string, isOpened = true) => {
  stopObserving();
  let name: HTMLElement | undefined;
  let isFocusHandled = false;
  const updateTitle = () => {
    // Skeletons may be replaced while a page loads, and the focus would be lost with them.
    if (name?.isConnected && isFocusHandled) return;
    // Main pages are named after the selected tab, others after their heading, which may render late.
    const tab = findVisible('a[role=tab][aria-selected=true]');
    const heading = findVisible('[aria-level="1"], h1');
    name = tab ?? heading;
    const title = name?.textContent ?? findSectionName() ?? app;
    document.title = title === app ? app : `${title} · ${app}`;
    if (!name) return;
    isFocusHandled = !isOpened || !isInDialog();
    if (isOpened && isNothingFocused()) {
      if (heading) focusScreenReader(heading);
      // Before any control had the focus, focusing the tab would show a focus ring, which confuses users without a keyboard.
      else if (lastFocused()) focusWhenEnabled(name);
    }
  };
  const changes = new MutationObserver(updateTitle);
  stopObserving = () => changes.disconnect();
  changes.observe(document.body, { childList: true, subtree: true });
  updateTitle();
};
