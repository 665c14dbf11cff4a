import { focusOn } from './lastFocused.web';

/** A page of the first ones is named by its tab below, any other by its heading, which can come late. */
const tab = 'a[role=tab][aria-selected=true]';
const names = [tab, '[aria-level="1"]', 'h1'];

const isRead = (name: HTMLElement) => Boolean(name.textContent) && !name.closest('[aria-hidden=true]');
const findName = () =>
  names.flatMap((name) => [...document.querySelectorAll<HTMLElement>(name)].find(isRead) ?? []).at(0);

/** What is hidden loses the keyboard a moment later. */
const isKeyboardFree = () => {
  const { activeElement, body } = document;
  return !activeElement || activeElement === body || activeElement.closest('[aria-hidden=true]') !== null;
};

const leadTo = (heading: HTMLElement) => {
  heading.tabIndex = -1;
  // It is no control.
  heading.style.outline = 'none';
  focusOn(heading);
};

let stopLooking = () => {};

/**
 * Browsers don't notice that the page has changed: this names it in their title, and leads the keyboard, and with it
 * screen readers, to the heading of a page that was opened.
 */
export const tellPageName = (app: string, isOpened = true) => {
  stopLooking();
  const look = () => {
    const name = findName();
    if (!name) return;
    document.title = name.textContent === app ? app : `${name.textContent} · ${app}`;
    if (isOpened && !name.matches(tab) && isKeyboardFree()) leadTo(name);
    stopLooking();
  };
  const changes = new MutationObserver(look);
  stopLooking = () => changes.disconnect();
  changes.observe(document.body, { childList: true, subtree: true });
  look();
};
