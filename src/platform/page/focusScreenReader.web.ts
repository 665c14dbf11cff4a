import { focusWhenEnabled } from './lastFocused.web';

/** Moves the focus of the keyboard and screen readers to a view that has replaced another, or to the heading of a new page. */
export const focusScreenReader = (view: unknown) => {
  if (!(view instanceof HTMLElement)) return;
  view.tabIndex = -1;
  // Hide the focus ring, as the view is no control.
  view.style.outline = 'none';
  focusWhenEnabled(view);
};
