/** Marks the primary button of a page or sheet. */
export const wayOn = { dataSet: { wayOn: 'next' } };

const dialogOf = (view: Element) => view.closest('[role=dialog]');

const topOf = (view: Element) => view.getBoundingClientRect().top;

/** The first result of a search. The row of the search field has buttons, too. */
const firstAnswer = (search: HTMLInputElement) => {
  const bar = search.parentElement?.parentElement;
  const found = [...document.querySelectorAll<HTMLElement>('[role=button]')].filter(
    (button) =>
      !bar?.contains(button) &&
      dialogOf(button) === dialogOf(search) &&
      !button.closest('[aria-hidden=true]') &&
      (search.compareDocumentPosition(button) & Node.DOCUMENT_POSITION_FOLLOWING) !== 0,
  );
  // Lists recycle their rows, so their order in the document isn't the one on screen.
  return found.toSorted((one, other) => topOf(one) - topOf(other))[0];
};

/**
 * Presses the primary button below the focused field, on its page or in its sheet. After a number, it only moves the focus there.
 */
export const goOn = () => {
  const field = document.activeElement;
  if (!field) return;
  // Results are shown while the user types.
  if (field instanceof HTMLInputElement && field.matches('[role=searchbox]')) {
    if (field.value) firstAnswer(field)?.focus();
    return;
  }
  const next = [...document.querySelectorAll<HTMLElement>('[data-way-on]')].find(
    (button) =>
      dialogOf(button) === dialogOf(field) &&
      !button.closest('[aria-hidden=true]') &&
      (field.compareDocumentPosition(button) & Node.DOCUMENT_POSITION_FOLLOWING) !== 0,
  );
  // Most buttons below an amount or a price move money, and Enter after a number doesn't confirm that.
  const isNumber = field.matches(
    '[inputmode=decimal], [inputmode=numeric]:not([autocomplete=one-time-code])',
  );
  if (isNumber) next?.focus();
  else next?.click();
};

/** A press that a field refuses leads there: whoever has a keyboard types at once. */
const leadToRefusal = (button: Element, looks = 10) => {
  const { activeElement } = document;
  // A busy button has lost the keyboard until it is free again.
  if (!looks || (activeElement !== button && activeElement !== document.body)) return;
  const refused = [...document.querySelectorAll<HTMLElement>('[aria-invalid=true]')].find(
    (field) => dialogOf(field) === dialogOf(button) && !field.closest('[aria-hidden=true]'),
  );
  if (activeElement === button && refused) refused.focus();
  else setTimeout(() => leadToRefusal(button, looks - 1), 50);
};
const followPress = ({ target }: Event) => {
  const button = target instanceof Element && target.closest('[data-way-on]');
  // The refusal comes with the next drawing.
  if (button && matchMedia('(hover: hover)').matches) setTimeout(() => leadToRefusal(button), 50);
};
// Buttons keep their presses to themselves.
globalThis.document?.addEventListener('click', followPress, true);

// A key that is held down is one press: its repeats would answer the question that has just come.
globalThis.window?.addEventListener(
  'keydown',
  (event) => {
    if (!event.repeat || event.key !== 'Enter' || event.target instanceof HTMLTextAreaElement) return;
    event.preventDefault();
    event.stopPropagation();
  },
  true,
);
