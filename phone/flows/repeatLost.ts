import type { Faults } from '../faults';
import type { Phone } from '../phone';
import { runStep, signIn } from '../steps';
import { goToStart } from '../tours/ways';
import { complete, type Flow, spentSince } from './complete';

/** The app asks this before it repeats a request that the exchange's records can't prove. */
const question = 'Did it go through?';

/** Signs out, and starts the app again with what it has stored. */
const signInAgain = async (phone: Phone, restart: (phone: Phone) => Promise<Phone>) => {
  await goToStart(phone, ['']);
  for (const step of ['open:UserCenterPage', 'Sign out', 'Sign out']) await runStep(phone, step);
  // The exchange sends another code after a minute.
  phone.sandbox.clock.shift(61_000);
  const next = await restart(phone);
  await signIn(next);
  return next;
};

/**
 * Completes a form whose response gets lost, signs out, restarts the app, signs in, and completes the form again: money may only
 * move once. Returns the restarted phone.
 */
export const repeatLost = async (
  phone: Phone,
  flow: Flow,
  restart: (phone: Phone) => Promise<Phone>,
  { add }: Pick<Faults, 'add'>,
): Promise<Phone> => {
  const walked: string[] = [];
  const report = (text: string) => add({ page: walked.join(' > '), text });
  const { ledger } = phone.sandbox.exchange();
  const start = ledger.journal.length;
  phone.breakAfter(() => spentSince(phone, start, flow.money).length > 0);
  await goToStart(phone, ['']);
  await complete(phone, flow, walked).catch((error: unknown) => report(String(error)));
  // Forms that move no money, or only later, have got their response.
  if (phone.isConnected()) return phone;

  await phone.connect(true);
  const restarted = await signInAgain(phone, restart);
  const secondStart = ledger.journal.length;
  await goToStart(restarted, ['']);
  walked.length = 0;
  const faults = await complete(restarted, { ...flow, declines: question }, walked).catch(
    (error: unknown) => [String(error)],
  );
  // Other faults only say that nothing was paid, as expected.
  for (const text of faults) if (/^(\w*Error|can't be completed|never ends)/.test(text)) report(text);
  const movedAgain = spentSince(restarted, secondStart, flow.money);
  if (movedAgain.length) report(`was sent twice: ${JSON.stringify(movedAgain)}`);
  return restarted;
};
