const groups = '[role=tablist], [role=radiogroup]';
const members = '[role=tab], [role=radio]';

const membersOf = (group: Element) =>
  [...group.querySelectorAll<HTMLElement>(members)].filter(
    (member) => member.closest(groups) === group && !member.matches(':disabled, [aria-disabled=true]'),
  );

const isHere = (member: HTMLElement) => member === document.activeElement;
const isChosen = (member: HTMLElement) => member.matches('[aria-selected=true], [aria-checked=true]');

/** Tab stops once at each group: where the keyboard is, at what is chosen, or at the first. */
const stopOnce = () => {
  for (const group of document.querySelectorAll(groups)) {
    const all = membersOf(group);
    const stop = all.find(isHere) ?? all.find(isChosen) ?? all[0];
    for (const member of all) member.tabIndex = member === stop ? 0 : -1;
  }
};

const steps: Partial<Record<string, number>> = { ArrowDown: 1, ArrowUp: -1, ArrowRight: 1, ArrowLeft: -1 };

/** Arrows only lead there. Enter and the space bar choose: many a choice closes its sheet, or asks a server. */
const move = (event: KeyboardEvent, from: HTMLElement) => {
  const group = from.closest(groups);
  const step = steps[event.key];
  if (!group || !step || event.altKey || event.ctrlKey || event.metaKey) return;
  const isTurned = /Left|Right/.test(event.key) && getComputedStyle(from).direction === 'rtl';
  const all = membersOf(group);
  // The page would scroll.
  event.preventDefault();
  all.at((all.indexOf(from) + (isTurned ? -step : step)) % all.length)?.focus();
};

// Before dialogs, which keep the keyboard between their first stop and their last.
globalThis.window?.addEventListener(
  'keydown',
  (event) => {
    if (event.key === 'Tab') stopOnce();
    else if (event.target instanceof HTMLElement && event.target.matches(members)) move(event, event.target);
  },
  true,
);
