import { focusOn, lastFocused } from './lastFocused.web';
import { leadTo } from './leadTo.web';

const isRead = (name: HTMLElement) => Boolean(name.textContent) && !name.closest('[aria-hidden=true]');
const find = (name: string) => [...document.querySelectorAll<HTMLElement>(name)].find(isRead);

/** A dialog gives the keyboard back in the end, but what has opened it may be gone with its page. */
const isInDialog = () => document.activeElement?.closest('[role=dialog]') != null;

/** What is hidden loses the keyboard a moment later. */
const isKeyboardFree = () => {
  const { activeElement, body } = document;
  return !activeElement || activeElement === body || activeElement.closest('[aria-hidden=true]') !== null;
};

/** A page without a heading of its own is known by its search, or by its first part. */
const findPart = () => {
  const search = [...document.querySelectorAll('[role=searchbox]')].find(
    (field) => !field.closest('[aria-hidden=true]'),
  );
  const parts = [...document.querySelectorAll<HTMLElement>('h2')];
  return (
    search?.getAttribute('aria-label') ??
    parts.find((part) => isRead(part) && !part.closest('[role=dialog]'))?.textContent
  );
};

let stopLooking = () => {};

/**
 * Browsers don't notice that the page has changed: this names it in their title, and leads the keyboard, and with it
 * screen readers, to the heading of a page that was opened.
 */
export const tellPageName = (app: string, isOpened = true) => {
  stopLooking();
  let name: HTMLElement | undefined;
  let isLed = false;
  const look = () => {
    // What stands there while a page loads can be drawn anew with it, and would take the keyboard along.
    if (name?.isConnected && isLed) return;
    // A page of the first ones is named by its tab below, any other by its heading, which can come late.
    const tab = find('a[role=tab][aria-selected=true]');
    const heading = find('[aria-level="1"], h1');
    name = tab ?? heading;
    const title = name?.textContent ?? findPart() ?? app;
    document.title = title === app ? app : `${title} · ${app}`;
    if (!name) return;
    isLed = !isOpened || !isInDialog();
    if (isOpened && isKeyboardFree()) {
      if (heading) leadTo(heading);
      // Where nobody has used the keyboard yet, its frame would only puzzle.
      else if (lastFocused()) focusOn(name);
    }
  };
  const changes = new MutationObserver(look);
  stopLooking = () => changes.disconnect();
  changes.observe(document.body, { childList: true, subtree: true });
  look();
};
