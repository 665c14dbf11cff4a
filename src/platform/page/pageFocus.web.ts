import { focusOn } from './lastFocused.web';

/** The control that had the keyboard last on each page. */
const places = new Map<string, HTMLElement>();

/**
 * Whoever comes back to a page by keyboard goes on where they left it. Takes the keys of the open pages, the one in front
 * last, and gives what is to be called when another has come to the front.
 */
export const keepPageFocus = (openPages: () => readonly string[]) => {
  globalThis.document?.addEventListener('focusin', ({ target }) => {
    const page = openPages().at(-1);
    // A sheet is gone by then; what opened it is still there.
    if (page && target instanceof HTMLElement && !target.closest('[role=dialog], [role=menu]'))
      places.set(page, target);
  });
  return () => {
    const pages = openPages();
    for (const page of places.keys()) if (!pages.includes(page)) places.delete(page);
    const place = places.get(pages.at(-1) ?? '');
    // A field would bring up the phone's keys.
    if (place && document.activeElement === document.body && !place.matches('input, textarea'))
      focusOn(place);
  };
};
