import { focusScreenReader } from './focusScreenReader.web';
import { focusWhenEnabled, hasNoFocus, lastFocused } from './lastFocused.web';

const isVisible = (element: HTMLElement) =>
  Boolean(element.textContent) && !element.closest('[aria-hidden=true]');
/** The first visible element that matches a selector. */
const findVisible = (selector: string) =>
  [...document.querySelectorAll<HTMLElement>(selector)].find(isVisible);

const isInDialog = () => document.activeElement?.closest('[role=dialog]') != null;

/** Also true if the focus is in a hidden element, as browsers remove it from there only a moment later. */
const isNothingFocused = () => hasNoFocus() || document.activeElement?.closest('[aria-hidden=true]') !== null;

const findSection = () =>
  [...document.querySelectorAll<HTMLElement>('h2')].find(
    (part) => isVisible(part) && !part.closest('[role=dialog]'),
  );

/** Pages without a heading are named after their search field, or their first section. */
const findSectionName = () => {
  const search = [...document.querySelectorAll('[role=searchbox]')].find(
    (field) => !field.closest('[aria-hidden=true]'),
  );
  return search?.getAttribute('aria-label') ?? findSection()?.textContent;
};

let stopObserving = () => {};

/**
 * Names the window after the current page, and moves the focus to the heading of a newly opened one, so that screen readers read
 * it. Browsers do neither by themselves, as the app changes its pages within one document. `isOpened` is false when the app starts:
 * the focus then stays where it is.
 */
export const setPageTitle = (app: string, isOpened = true) => {
  stopObserving();
  /** The tab or heading after which the page is named. Undefined until it renders. */
  let nameElement: HTMLElement | undefined;
  /** Has the focus until the heading renders, if the page has one. */
  let section: HTMLElement | undefined;
  // When the app starts, there is no focus to move.
  let isFocusHandled = !isOpened;

  /** Called after each change of the page, as headings may render late. */
  const update = () => {
    // If the page replaces its heading while it loads, the focus is lost, and the new heading gets it.
    const isDone = isFocusHandled && nameElement?.isConnected;
    if (isDone) return;
    // Main pages are named after the selected tab, others after their heading.
    const tab = findVisible('a[role=tab][aria-selected=true]');
    const heading = findVisible('[aria-level="1"], h1');
    nameElement = tab ?? heading;
    const title = nameElement?.textContent ?? findSectionName() ?? app;
    document.title = title === app ? app : `${title} · ${app}`;
    if (!isOpened) return;

    if (!nameElement) {
      section = findSection();
      if (section && isNothingFocused()) focusScreenReader(section);
      return;
    }
    // An open dialog keeps the focus, and returns it to the control that opened it. If that was on the previous page, nothing has
    // the focus once the dialog closes. This function then runs again, and focuses the heading.
    isFocusHandled = !isInDialog();
    // The user may have focused another control before the heading rendered.
    const canMoveFocus = isNothingFocused() || document.activeElement === section;
    if (!canMoveFocus) return;
    if (heading) focusScreenReader(heading);
    // Before any control had the focus, focusing the tab would show a focus ring, which confuses users without a keyboard.
    else if (lastFocused()) focusWhenEnabled(nameElement);
  };
  const changes = new MutationObserver(update);
  stopObserving = () => changes.disconnect();
  changes.observe(document.body, { childList: true, subtree: true });
  update();
};
