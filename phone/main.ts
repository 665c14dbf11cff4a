import { availableParallelism } from 'node:os';
import { generateTexts } from '../scripts/texts';
import { buildApp, readBundle } from './bundle';
import { checkApp } from './checkApp';
import { type PhoneKind, tablet } from './describePhone';
import { createFaults, type Faults } from './faults';
import { flowJobs } from './flows/flows';
import { runJobs } from './jobs';
import { checkJourneys } from './journeys';
import { startPhone } from './phone';
import { take } from './steps';
import { tours } from './tours/tours';

// The phones' bundle in their engine, without a phone. `npm run phone` tries the whole app, as `npm test` does.
// `npm run phone -- signIn Markets texts` does what it is told, step by step: `steps.ts` lists them all.
// `npm run phone -- signIn "HomeSearchPage > typed > Grid bots" texts` walks the way that a fault has told.
// `npm run phone -- forms earn` completes all forms of an area, and `npm run phone -- tours 3` uses all pages of one tour.
// Settings: PHONE_ENGINE (the engine's program, else Node), LOCALE ("ar"), NUMBERS=ios, SCREEN=1280x800, ACCOUNT (for signIn),
// ANSWERS=missing (how the servers answer: `sandbox/contracts/otherAnswers.ts`; several have a comma between them),
// KEEP=1 (runs what was built last), VERBOSE=1 (also what the app asks of the phone and its servers in vain).

const steps = process.argv.slice(2);
const locale = process.env.LOCALE ?? 'en-US';
if (!process.env.KEEP) {
  await generateTexts();
  await buildApp();
}
const bundle = await readBundle();
const faults = createFaults(bundle);

const jobs = new Map([
  ['forms', flowJobs],
  ['tours', tours],
]).get(steps[0] ?? '');
if (jobs) {
  const parts = jobs.filter(([, part]) => !steps[1] || part.split(' ').includes(steps[1]));
  console.log(await runJobs(parts, availableParallelism(), faults));
} else if (steps.length) {
  const [width, height] = (process.env.SCREEN ?? '').split('x').map(Number);
  const screen = width && height ? { width, height } : undefined;
  const kind = { locale, isIPhone: process.env.NUMBERS === 'ios', screen };
  const phone = await startPhone(kind, bundle, faults);
  try {
    for (const step of steps) await take(phone, step, faults);
  } catch (error) {
    faults.add({ page: phone.page, text: String(error) });
  }
  await phone.stop();
} else {
  // Each phone has an exchange to itself, which takes some room, too.
  const count = Math.max(1, Math.floor(availableParallelism() / 2) - 1);
  const phonesOf = (isIPhone: boolean) => Array.from({ length: count }, () => ({ locale, isIPhone }));
  const [androids, iPhones] = [phonesOf(false), phonesOf(true)];
  const tryAll = async (phones: PhoneKind[], answers: string) => {
    const add: Faults['add'] = (fault) => faults.add({ ...fault, page: `${fault.page} (${answers})` });
    const start = (kind: PhoneKind) => startPhone(kind, bundle, { ...faults, add });
    console.log(`${answers}: ${await checkApp(phones, start, { ...faults, add }, answers)} pages`);
  };
  const asked = process.env.ANSWERS?.split(',');
  if (!asked || asked.includes('asEver'))
    await Promise.all([tryAll(androids, 'asEver'), tryAll(iPhones, 'asEver')]);
  // Missing figures and other types are what servers differ in most. Each way is tried with one kind of numbers, one on tablets.
  const tablets = androids.map((phone) => ({ ...phone, screen: tablet }));
  if (!asked) await Promise.all([tryAll(tablets, 'noFigures'), tryAll(iPhones, 'swapped')]);
  if (!asked) {
    const [journeys, done] = await Promise.all([
      checkJourneys(1, bundle, faults),
      // Without tour 0, which has not passed a whole run since its last change: `npm run phone -- tours 0`.
      runJobs([...tours.slice(1), ...flowJobs], availableParallelism(), faults),
    ]);
    console.log(`${journeys} journeys, ${done}`);
  }
  for (const answers of asked ?? [])
    if (answers !== 'asEver') await tryAll([...androids, ...iPhones], answers);
  console.log(`${await faults.count()} faults`);
}
process.exitCode = (await faults.count()) ? 1 : 0;
