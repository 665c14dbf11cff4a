import type { Faults } from '../faults';
import { canPress, findViews } from '../page';
import type { Phone } from '../phone';
import { press, readPage, runStep, signIn } from '../steps';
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
  await next.settle();
  // Offers the fingerprint at the second start.
  if (findViews((await next.readScreen()).page, ['Later'], canPress).length) await press(next, 'Later');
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
  await complete(phone, flow, walked).catch(async (error: unknown) =>
    report(`${String(error)}; the page shows: ${(await readPage(phone)).slice(0, 300)}`),
  );
  // Forms that move no money, or only later, have got their response.
  if (phone.isConnected()) return phone;

  await phone.connect(true);
  const restarted = await signInAgain(phone, restart);
  const secondStart = ledger.journal.length;
  await goToStart(restarted, ['']);
  walked.length = 0;
  const faults = await complete(restarted, { ...flow, declines: question }, walked).catch(
    async (error: unknown) => [
      `${String(error)}; the page shows: ${(await readPage(restarted)).slice(0, 300)}`,
    ],
  );
  // Other faults only say that nothing was paid, as expected.
  for (const text of faults) if (/^(\w*Error|can't be completed|never ends)/.test(text)) report(text);
  const movedAgain = spentSince(restarted, secondStart, flow.money);
  if (movedAgain.length) report(`was sent twice: ${JSON.stringify(movedAgain)}`);
  return restarted;
};
