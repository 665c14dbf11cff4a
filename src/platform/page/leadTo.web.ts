import { focusOn } from './lastFocused.web';

/** Leads the keyboard, and with it screen readers, to what has taken another's place, or to a new page's heading. */
export const leadTo = (view: unknown) => {
  if (!(view instanceof HTMLElement)) return;
  view.tabIndex = -1;
  // The frame of what has the keyboard is for controls, and this is none.
  view.style.outline = 'none';
  focusOn(view);
};
