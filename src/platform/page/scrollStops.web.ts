import { canScroll } from './browserScroll';

/** Selector of elements that the Tab key can focus. */
export const focusable = 'a[href], button, input, textarea, select, [tabindex]:not([tabindex="-1"])';

// Scroll keys require focus, and not all browsers focus scrollable views without controls. Makes these focusable.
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
