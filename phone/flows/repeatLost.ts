import { demoUserId } from '../../sandbox/core/demoAccount';
import type { Faults } from '../faults';
import { canPress, findViews, isLoading } from '../page';
import type { Phone } from '../phone';
import { press, readPage, runStep, signIn } from '../steps';
import { goToStart } from '../tours/ways';
import { dustOf } from './amounts';
import { spentSince } from './complete';
import { canRepeat } from './flows';
import { messagesOf } from './shownAmounts';
import { type Flow, submit } from './submit';

/** Button of the questions that the app asks before it repeats a request that has succeeded, or that may have. */
const repeatAnyway = 'Send again';
/** End of the message if the earlier request has succeeded. */
const nothingSent = 'Nothing new was sent.';
/** Buttons to leave out the second time: those of a hint and of a subscription are gone, and the box stays ticked. */
const oneTimeSteps: ReadonlySet<string> = new Set(['Got it', 'Subscribe', 'Take-profit / stop-loss#1']);
const repeatedSteps = ({ steps }: Flow) => steps.filter((step) => !oneTimeSteps.has(step));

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

/** A form whose response was lost, and the amounts by coin that it has moved. */
interface LostForm {
  flow: Flow;
  moved: [coin: string, amount: number][];
}

/** Submits a form. Returns its result, or the error if a step fails. */
const trySubmit = async (phone: Phone, flow: Flow, walked: string[]) => {
  await goToStart(phone, ['']);
  return submit(phone, flow, walked).then(
    ({ result }) => result,
    (error: unknown) => String(error),
  );
};

/** Completes a form. If it moves money, its response gets lost, and the form is returned. */
const loseResponse = async (
  phone: Phone,
  flow: Flow,
  { add }: Pick<Faults, 'add'>,
): Promise<LostForm | undefined> => {
  const walked: string[] = [];
  const start = phone.sandbox.exchange().ledger.journal.length;
  const movedSoFar = () => spentSince(phone, start, flow.money);
  // Also replaces the condition of the last form.
  phone.breakAfter(() => canRepeat(flow) && movedSoFar().length > 0);
  const result = await trySubmit(phone, flow, walked);
  const isDisconnected = !phone.isConnected();
  if (isDisconnected) await phone.connect(true);
  // Some money moves only after the change was accepted. The lost response then belongs to another request.
  if (/^(accepted|declined)$/.test(result)) {
    if (process.env.VERBOSE && canRepeat(flow)) console.log(`  not lost: ${walked.join(' > ')}: ${result}`);
    return undefined;
  }
  if (isDisconnected) return { flow, moved: movedSoFar() };
  add({
    page: walked.join(' > '),
    text: `${result}; the page shows: ${(await readPage(phone)).slice(0, 300)}`,
  });
  return undefined;
};

/** Submits a form again whose response was lost. Its money must not move again, and the app must say so. */
const repeat = async (phone: Phone, { flow, moved }: LostForm, { add }: Pick<Faults, 'add'>) => {
  const walked: string[] = [];
  const report = (text: string) => add({ page: walked.join(' > '), text });
  const start = phone.sandbox.exchange().ledger.journal.length;
  const steps = repeatedSteps(flow);
  const result = await trySubmit(phone, { ...flow, steps, declines: repeatAnyway }, walked);
  const { page } = await phone.readScreen();
  const messages = messagesOf(page).flat();
  const movedAgain = spentSince(phone, start, flow.money);
  if (movedAgain.length) {
    // Another amount belongs to something else with the same button, such as the next loan.
    const isSame = movedAgain.some(([coin, amount]) =>
      moved.some((one) => one[0] === coin && Math.abs(one[1] - amount) <= dustOf(coin)),
    );
    if (isSame) report(`was sent twice: ${JSON.stringify(movedAgain)}`);
    return;
  }
  // What a form returns or converts is gone, and with it the button. Other forms can always be opened again, except for the one
  // that adds the second grid to a hedge.
  const canBeOver = flow.money !== 'spends' || flow.change === 'bot.append';
  const isOver = canBeOver && /^Error: Never came: .* to press$/.test(result) && !isLoading(page);
  const isExplained =
    result === 'declined' || (result === 'accepted' && messages.some((text) => text.endsWith(nothingSent)));
  if (!isOver && !isExplained)
    report(`${result}, ${messages.join(' | ')}; the page shows: ${(await readPage(phone)).slice(0, 300)}`);
  else if (process.env.VERBOSE) console.log(`  ${walked.join(' > ')}: ${result} ${messages.join(' | ')}`);
};

/** Whether a form places an order whose stop-loss is set by a second request. */
const hasNextStep = ({ change, steps }: Flow) =>
  change === 'futures.create' && steps.some((step) => step.startsWith('fill:Stop-loss'));

/**
 * Places an order with a stop-loss, and repeats it after a restart. Until then, its response is lost, and the lists fail in which
 * the app searches for it. Once they are back, the app must show the result, and there must be one order with its stops.
 */
const repeatUnseen = async (
  phone: Phone,
  flow: Flow,
  restart: (phone: Phone) => Promise<Phone>,
  { add }: Pick<Faults, 'add'>,
): Promise<Phone> => {
  const { faults, exchange } = phone.sandbox;
  const { futures } = exchange();
  const countOrders = () => futures.of(demoUserId).length;
  const countStops = () => futures.triggers.of(demoUserId).filter(({ status }) => status === 'open').length;
  const [orders, stops] = [countOrders(), countStops()];
  const walked: string[] = [];
  const report = (text: string) => add({ page: walked.join(' > '), text });
  phone.breakAfter(() => countOrders() > orders);
  const result = await trySubmit(phone, flow, walked);
  if (phone.isConnected()) report(`not lost: ${result}`);
  faults.add({ path: '/futureApiHostV2/orders/', kind: 'serverError' });
  await phone.connect(true);
  const next = await signInAgain(phone, restart);
  // Closes the notice that the app is searching.
  await press(next, 'OK');
  const repetition = await trySubmit(next, { ...flow, steps: repeatedSteps(flow) }, []);
  if (!repetition.startsWith(`${flow.change} unknown`)) report(`not repeated: ${repetition}`);
  if (countOrders() > orders + 1) report('was sent twice, as its result could not be read');
  faults.clear();
  await next.advance(20_000);
  await next.settle();
  const messages = messagesOf((await next.readScreen()).page).flat();
  if (!messages.some((text) => text.startsWith('Order placed'))) report(`no result: ${messages.join(' | ')}`);
  if (countStops() !== stops + 2) report(`${countStops() - stops} stops were set instead of 2`);
  return next;
};

/**
 * Completes forms whose responses get lost, signs out, restarts the app, signs in, and completes them again: money may only move
 * once. Forms share a restart if they have the same effect, as others could end or resolve what these have created. Returns the
 * restarted phone, and the number of repeated forms.
 */
export const repeatLost = async (
  firstPhone: Phone,
  flows: readonly Flow[],
  restart: (phone: Phone) => Promise<Phone>,
  faults: Pick<Faults, 'add'>,
): Promise<{ phone: Phone; repeated: number }> => {
  let phone = firstPhone;
  let lost: LostForm[] = [];
  let repeated = 0;
  const repeatAll = async () => {
    for (const one of lost) await repeat(phone, one, faults);
    repeated += lost.length;
    lost = [];
  };
  const restartAndRepeat = async () => {
    phone = await signInAgain(phone, restart);
    await repeatAll();
  };
  for (const flow of flows) {
    if (hasNextStep(flow)) {
      phone = await repeatUnseen(phone, flow, restart, faults);
      repeated += 1;
      // The forms before it share its restart.
      await repeatAll();
      continue;
    }
    if (lost[0] && flow.money !== lost[0].flow.money) await restartAndRepeat();
    const one = await loseResponse(phone, flow, faults);
    if (one) lost.push(one);
  }
  if (lost.length) await restartAndRepeat();
  return { phone, repeated };
};
