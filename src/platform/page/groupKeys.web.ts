// Keyboard control of tabs and radio buttons: Tab enters and leaves a group, the arrow keys move within it.

const groups = '[role=tablist], [role=radiogroup]';
const members = '[role=tab], [role=radio]';

const membersOf = (group: Element) =>
  [...group.querySelectorAll<HTMLElement>(members)].filter(
    (member) => member.closest(groups) === group && !member.matches(':disabled, [aria-disabled=true]'),
  );

const isFocused = (member: HTMLElement) => member === document.activeElement;
const isSelected = (member: HTMLElement) => member.matches('[aria-selected=true], [aria-checked=true]');

/** Each group has a single tab stop: the focused item, the selected one, or the first. */
const updateTabStops = () => {
  for (const group of document.querySelectorAll(groups)) {
    const all = membersOf(group);
    const stop = all.find(isFocused) ?? all.find(isSelected) ?? all[0];
    for (const member of all) member.tabIndex = member === stop ? 0 : -1;
  }
};

const steps: Partial<Record<string, number>> = { ArrowDown: 1, ArrowUp: -1, ArrowRight: 1, ArrowLeft: -1 };

/** Arrow keys move the focus without selecting, as a selection may close a sheet or send a request. */
const move = (event: KeyboardEvent, from: HTMLElement) => {
  const group = from.closest(groups);
  const step = steps[event.key];
  if (!group || !step || event.altKey || event.ctrlKey || event.metaKey) return;
  const isReversed = /Left|Right/.test(event.key) && getComputedStyle(from).direction === 'rtl';
  const all = membersOf(group);
  // Prevents scrolling.
  event.preventDefault();
  all.at((all.indexOf(from) + (isReversed ? -step : step)) % all.length)?.focus();
};

// Runs before the listeners of dialogs, which keep the focus between their first and last tab stop.
globalThis.window?.addEventListener(
  'keydown',
  (event) => {
    if (event.key === 'Tab') updateTabStops();
    else if (event.target instanceof HTMLElement && event.target.matches(members)) move(event, event.target);
  },
  true,
);
