import { focusOn } from './lastFocused.web';

/** Leads the keyboard, and with it screen readers, to what has taken another's place, or to a new page's heading. */
export const leadTo = (view: unknown) => {
  if (!(view instanceof HTMLElement)) return;
  view.tabIndex = -1;
  // It is no control.
  view.style.outline = 'none';
  focusOn(view);
};
