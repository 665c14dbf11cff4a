import { canScroll } from './browserScroll';

/** What the keyboard stops at. */
export const focusable = 'a[href], button, input, textarea, select, [tabindex]:not([tabindex="-1"])';

// Keys scroll what has the keyboard. A text without a button in it would stay as it is: not every browser stops there.
globalThis.window?.addEventListener(
  'keydown',
  ({ key }) => {
    if (key !== 'Tab') return;
    for (const view of document.querySelectorAll<HTMLElement>('div:not([tabindex])'))
      if ((canScroll(view, 'down') || canScroll(view, 'sideways')) && !view.querySelector(focusable))
        view.tabIndex = 0;
  },
  true,
);
