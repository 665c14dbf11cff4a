import { focusScreenReader } from './focusScreenReader.web';
import { focusWhenEnabled, isControlFocused, lastFocused } from './lastFocused.web';

const isVisible = (element: HTMLElement) =>
  Boolean(element.textContent) && !element.closest('[aria-hidden=true]');
/** The first visible element that matches a selector. */
const findVisible = (selector: string) =>
  [...document.querySelectorAll<HTMLElement>(selector)].find(isVisible);

const isInDialog = () => document.activeElement?.closest('[role=dialog]') != null;

/** Ignores hidden elements, as browsers remove the focus from them only a moment later. */
const isVisibleControlFocused = () =>
  isControlFocused() && document.activeElement?.closest('[aria-hidden=true]') === null;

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

const titleOf = (nameElement: HTMLElement | undefined, app: string) => {
  const pageName = nameElement?.textContent ?? findSectionName() ?? app;
  return pageName === app ? app : `${pageName} · ${app}`;
};

/** Focuses the heading of a page or, without one, its selected tab. */
const focusPage = (heading: HTMLElement | undefined, tab: HTMLElement | undefined) => {
  if (heading) focusScreenReader(heading);
  // Before any control had the focus, focusing the tab would show a focus ring, which confuses users without a keyboard.
  else if (tab && lastFocused()) focusWhenEnabled(tab);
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
  /** The page couldn't get the focus yet, as a dialog has it. */
  let isWaitingForDialog = false;

  /** Called after each change of the page: its heading can render late, or be replaced while the page loads. */
  const update = () => {
    const isNamed = nameElement?.isConnected === true;
    if (isNamed && !isWaitingForDialog) return;
    // Main pages are named after the selected tab, others after their heading.
    const tab = findVisible('a[role=tab][aria-selected=true]');
    const heading = findVisible('[aria-level="1"], h1');
    nameElement = tab ?? heading;
    document.title = titleOf(nameElement, app);
    if (!isOpened) return;

    if (!nameElement) {
      section = findSection();
      if (section && !isVisibleControlFocused()) focusScreenReader(section);
      return;
    }
    // When the dialog closes, it returns the focus to the control that opened it. If that was on the previous page, nothing has the
    // focus then, and the next update focuses this page.
    isWaitingForDialog = isInDialog();
    // The user may have focused a control before the heading rendered.
    const isFocusedByUser = isVisibleControlFocused() && document.activeElement !== section;
    if (!isFocusedByUser) focusPage(heading, tab);
  };
  const changes = new MutationObserver(update);
  stopObserving = () => changes.disconnect();
  changes.observe(document.body, { childList: true, subtree: true });
  update();
};
