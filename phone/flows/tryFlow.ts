import type { Faults } from '../faults';
import type { Phone } from '../phone';
import { readPage } from '../steps';
import { goToStart } from '../tours/ways';
import { complete, type Flow } from './complete';

/** Completes a form, and reports what is wrong with the command that reproduces it. */
export const tryFlow = async (phone: Phone, flow: Flow, { add }: Pick<Faults, 'add'>) => {
  const walked: string[] = [];
  const report = (text: string) =>
    add({ page: `npm run phone -- signIn ${walked.map((step) => `"${step}"`).join(' ')}`, text });
  try {
    await goToStart(phone, ['']);
    phone.page = flow.steps.join(' > ');
    for (const text of await complete(phone, flow, walked)) report(text);
  } catch (error) {
    report(`${String(error)}; the page shows: ${(await readPage(phone)).slice(0, 300)}`);
  }
};
