import type { Faults } from '../faults';
import type { Node } from '../layout';
import { findViews, isSwitch, topLayerOf } from '../page';
import type { Phone } from '../phone';
import { readPage, runStep } from '../steps';
import { goToStart } from '../tours/ways';
import { findWrongBotFigures } from './botPage';
import { complete } from './complete';
import { findMissingAmounts } from './recordPage';
import type { Flow } from './submit';

/** Text of a field, or "on" or "off" for switches and checkboxes. */
const valueOf = ({ view, props }: Node) => {
  const { checked } = (props.accessibilityState ?? {}) as { checked?: boolean };
  const isOn = isSwitch({ view }) ? props.on === true : checked;
  if (isOn === undefined) return props.text;
  return isOn ? 'on' : 'off';
};

/** Whether the app shows the result of a form, after requesting all data again. */
const isResultShown = async (phone: Phone, shows: readonly string[]) => {
  await phone.call('clearQueryCache');
  // Without the name of a page, this opens one that sends no requests.
  await goToStart(phone, ['']);
  for (const step of shows.slice(0, -1)) await runStep(phone, step);
  // The last entry is a text, or a value such as "Futures=off".
  const [name = '', value] = shows.at(-1)?.split('=') ?? [];
  const isMeant = (view: Node) => value === undefined || valueOf(view) === value;
  const { page } = await phone.readScreen();
  // `words` translates the name into the phone's language.
  return findViews(topLayerOf(page), phone.words(name), isMeant).length > 0;
};

/** Completes a form. Reports faults together with the steps of the user. */
export const tryFlow = async (phone: Phone, flow: Flow, { add }: Pick<Faults, 'add'>) => {
  const walked: string[] = [];
  const { steps, shows } = flow;
  // Before the first step, names those that follow.
  const report = (text: string) => add({ page: (walked.length ? walked : steps).join(' > '), text });
  try {
    if (shows && (await isResultShown(phone, shows)))
      report(`"${shows.at(-1)}" is shown before the form is completed`);
    await goToStart(phone, ['']);
    // Reports of errors that the app logs meanwhile contain these steps.
    phone.page = steps.join(' > ');
    const start = phone.sandbox.exchange().ledger.journal.length;
    const faults = await complete(phone, flow, walked);
    for (const text of faults) report(text);
    for (const text of await findWrongBotFigures(phone, start)) report(text);
    if (!faults.length) for (const text of await findMissingAmounts(phone, flow, start)) report(text);
    if (shows && !faults.length && !(await isResultShown(phone, shows)))
      report(`"${shows.at(-1)}" is not shown afterwards: ${(await readPage(phone)).slice(0, 300)}`);
  } catch (error) {
    report(`${String(error)}; the page shows: ${(await readPage(phone)).slice(0, 300)}`);
  }
};
