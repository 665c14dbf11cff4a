/** Props that mark the primary button of a page or sheet, with the attribute `data-primary-action`. */
export const primaryAction = { dataSet: { primaryAction: 'true' } };

const dialogOf = (view: Element) => view.closest('[role=dialog]');

/** Whether a button is visible, and comes after a field on the same page or sheet. */
const isAfter = (button: Element, field: Element) =>
  dialogOf(button) === dialogOf(field) &&
  !button.closest('[aria-hidden=true]') &&
  (field.compareDocumentPosition(button) & Node.DOCUMENT_POSITION_FOLLOWING) !== 0;

const topOf = (view: Element) => view.getBoundingClientRect().top;

/** The first search result. Skips buttons next to the search field. */
const findFirstResult = (search: HTMLInputElement) => {
  const bar = search.parentElement?.parentElement;
  const results = [...document.querySelectorAll<HTMLElement>('[role=button]')].filter(
    (button) => !bar?.contains(button) && isAfter(button, search),
  );
  // Lists recycle their rows, so the order in the document differs from the visible one.
  return results.toSorted((one, other) => topOf(one) - topOf(other))[0];
};

/**
 * Called when the user presses Enter in the last field of a form. Presses the primary button after the field, on the same page or
 * sheet. After number fields, only focuses it.
 */
export const pressPrimaryAction = () => {
  const field = document.activeElement;
  if (!field) return;
  // Results are already updated while typing, so Enter only focuses the first one.
  if (field instanceof HTMLInputElement && field.matches('[role=searchbox]')) {
    if (field.value) findFirstResult(field)?.focus();
    return;
  }
  const next = [...document.querySelectorAll<HTMLElement>('[data-primary-action]')].find((button) =>
    isAfter(button, field),
  );
  // Buttons after an amount or a price mostly move funds, so Enter alone must not press them.
  const isNumber = field.matches(
    '[inputmode=decimal], [inputmode=numeric]:not([autocomplete=one-time-code])',
  );
  if (isNumber) next?.focus();
  else next?.click();
};

/**
 * Focuses the first invalid field after the primary button was pressed. Looks for one every 50 ms, up to 10 times, as the button
 * can be disabled for a moment first.
 */
const focusInvalidField = (button: Element, attempts = 10) => {
  // The page was closed meanwhile.
  if (!button.isConnected) return;
  const { activeElement } = document;
  // A disabled button loses the focus until it is enabled again. Meanwhile, `activeElement` is the body.
  const hasFocusMoved = activeElement !== button && activeElement !== document.body;
  if (!attempts || hasFocusMoved) return;
  const invalidField = [...document.querySelectorAll<HTMLElement>('[aria-invalid=true]')].find(
    (field) => dialogOf(field) === dialogOf(button) && !field.closest('[aria-hidden=true]'),
  );
  if (activeElement === button && invalidField) invalidField.focus();
  else setTimeout(() => focusInvalidField(button, attempts - 1), 50);
};
const handleClick = ({ target }: Event) => {
  const button = target instanceof Element && target.closest('[data-primary-action]');
  // Errors appear with the next render. Only for devices with a mouse, as focusing a field opens the keyboard on phones.
  if (button && matchMedia('(hover: hover)').matches) setTimeout(() => focusInvalidField(button), 50);
};
// Capture phase, as buttons stop the propagation.
globalThis.document?.addEventListener('click', handleClick, true);

// Ignores repeats of a held Enter key, which could confirm a dialog that has just opened.
globalThis.window?.addEventListener(
  'keydown',
  (event) => {
    if (!event.repeat || event.key !== 'Enter' || event.target instanceof HTMLTextAreaElement) return;
    event.preventDefault();
    event.stopPropagation();
  },
  true,
);
