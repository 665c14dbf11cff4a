import { pairs } from '../../sandbox/market/pairs';
import type { Faults } from '../faults';
import { buttonsOf, findAll, isSwitch, topLayerOf } from '../page';
import type { Phone } from '../phone';
import { runStep } from '../steps';
import { tap } from '../tap';
import { goToStart } from '../tours/ways';
import { visibleChildren } from '../visibleChildren';
import type { Flow } from './submit';

// Changes all tabs, radio buttons, checkboxes and switches of a form, and then its pair or coin. None of these changes may reset
// another choice.

const coins: ReadonlySet<string> = new Set(pairs.flatMap(({ base, quote }) => [base, quote]));
/** Shares of a balance or position: amounts, which go with the side and the pair. */
const amountShare = /^(25|50|75|100)%$/;
/** Coin with which a name starts, as in "ETH / USDT" or "BTC, Choose a coin". */
const coinOf = (name: string) => {
  const [coin = ''] = name.replace('Choose a pair: ', '').match(/^\w+/) ?? [];
  return coins.has(coin) ? coin : undefined;
};

/** All enabled buttons in front. Choices above the pair, and those below the primary button, belong to the page, not to the form. */
const readForm = async (phone: Phone) => {
  const front = topLayerOf((await phone.readScreen()).page);
  const views = findAll(front, () => true);
  const buttons = buttonsOf(front).map(({ view, name }) => {
    const { role, on, accessibilityState } = view.props;
    const { selected, checked = on } = (accessibilityState ?? {}) as Record<string, unknown>;
    return {
      view,
      // Without invisible marks for the text direction.
      name: name.replaceAll(/\p{Cf}/gu, ''),
      isChoice: /^(tab|radio|checkbox|switch)$/.test(String(role)) || isSwitch(view),
      isChosen: Boolean(selected ?? checked),
      group: views.find((parent) => visibleChildren(parent).includes(view)),
    };
  });
  const subject = buttons.find(({ name }) => coinOf(name));
  const start = subject ? views.indexOf(subject.view) : 0;
  const end = views.findLastIndex(({ props }) => props.testID === 'primaryAction');
  const choices = buttons.filter(({ view, name, isChoice }) => {
    const place = views.indexOf(view);
    return isChoice && !coinOf(name) && !amountShare.test(name) && place >= start && place < end;
  });
  return { buttons, subject, choices };
};
type Form = Awaited<ReturnType<typeof readForm>>;
type Button = Form['buttons'][number];

const press = async (phone: Phone, { view }: Button) => {
  // The app ignores presses on buttons that have only just appeared.
  await phone.advance(800);
  await tap(phone, view);
  await phone.settle();
  return readForm(phone);
};

/** Names of the choices that `pressed` has reset, except for the one that it replaces in its own group. */
const findReset = (before: Form, after: Form, pressed: Button) =>
  before.choices.flatMap(({ name, isChosen, group }) => {
    const isReplaced = pressed.isChoice && group?.tag === pressed.group?.tag;
    const choice = after.choices.find((one) => one.name === name);
    return isChosen && !isReplaced && choice?.isChosen === false ? [name] : [];
  });

/** Opens a form, and reports choices that it resets. Returns the number of changes. */
const changeChoices = async (phone: Phone, steps: Flow['steps'], { add }: Pick<Faults, 'add'>) => {
  await goToStart(phone, ['']);
  for (const step of steps) await runStep(phone, step);
  await phone.settle();
  let form = await readForm(phone);
  let count = 0;
  /** `replaced`: the button with the earlier choice. */
  const change = async (button: Button, replaced = button) => {
    const before = form;
    form = await press(phone, button);
    count++;
    for (const name of findReset(before, form, replaced))
      add({ page: steps.join(' > '), text: `"${name}" is reset by "${coinOf(button.name) ?? button.name}"` });
  };
  /** Selects another pair or coin: in a list that its button opens, or among tabs. */
  const changeSubject = async () => {
    const { subject } = form;
    if (!subject) return;
    const { buttons } = subject.isChoice ? form : await press(phone, subject);
    const other = buttons.find(
      ({ name, isChoice }) =>
        isChoice === subject.isChoice && ![undefined, coinOf(subject.name)].includes(coinOf(name)),
    );
    if (other) await change(other, subject);
  };
  // From below, as the upper choices can replace the lower ones.
  for (const { name } of form.choices.filter(({ isChosen }) => !isChosen).toReversed()) {
    const choice = form.choices.find((one) => one.name === name);
    if (!choice || choice.isChosen) continue;
    await change(choice);
    await changeSubject();
  }
  return count;
};

/** Buttons of existing records, such as "Edit, …" and "Orders (…". Their forms have no other pair. */
const isOfRecord = (step: string) => /(\(|, )\w*…/.test(step);

/** Steps that open a form, without those that fill it in. Empty for other flows. */
const openingOf = ({ steps }: Flow) => {
  const end = steps.length === 1 ? 1 : steps.findIndex((step) => step.startsWith('fill:'));
  return steps.some(isOfRecord) ? [] : steps.slice(0, Math.max(0, end));
};

/** Changes the choices of all forms. Call this after completing them, as it leaves other pairs and settings behind. */
export const keepChoices = async (phone: Phone, flows: readonly Flow[], faults: Pick<Faults, 'add'>) => {
  const openings = new Map(flows.map(openingOf).map((steps) => [steps.join(' > '), steps]));
  let count = 0;
  for (const steps of openings.values())
    if (steps.length)
      // Ignores forms that can't be opened any more, as the completed ones have used up what they need.
      count += await changeChoices(phone, steps, faults).catch(() => 0);
  return count;
};
