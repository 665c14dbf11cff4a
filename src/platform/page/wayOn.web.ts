/** What marks the one thing to do next. */
export const wayOn = { dataSet: { wayOn: 'next' } };

const dialogOf = (view: Element) => view.closest('[role=dialog]');

/** Presses the main button that stands below the field in use, on its page or in its sheet; after a number it only leads there. */
export const goOn = () => {
  const field = document.activeElement;
  // A search has found already.
  if (!field || field.matches('[role=searchbox]')) return;
  const next = [...document.querySelectorAll<HTMLElement>('[data-way-on]')].find(
    (button) =>
      dialogOf(button) === dialogOf(field) &&
      !button.closest('[aria-hidden=true]') &&
      (field.compareDocumentPosition(button) & Node.DOCUMENT_POSITION_FOLLOWING) !== 0,
  );
  // Most buttons below an amount or a price move money: who is done with the number has not said yes to that.
  const isNumber = field.matches('[inputmode=decimal]');
  // One that waits for something can't be pressed.
  if (isNumber) next?.focus();
  else next?.click();
};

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
