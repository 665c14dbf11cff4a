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
import { runStep } from './steps';
import { tours } from './tours/tours';
import { isButtonPath } from './tours/ways';

// Runs the phones' bundle in their JavaScript engine.
//
//   npm run phone                                      the whole app, as `npm test` does
//   npm run phone -- forms earn                        completes all forms of an area
//   npm run phone -- tours 3                           uses all pages of one tour
//   npm run phone -- signIn Markets texts              single steps: see `steps.ts`
//   npm run phone -- signIn "HomeSearchPage > typed > Grid bots" texts    follows the path of a reported fault
//
// Environment:
//
//   PHONE_ENGINE     path of the engine; Node by default
//   LOCALE=ar        language of the phone
//   NUMBERS=ios      number formats of iPhones
//   SCREEN=1280x800  size of the screen
//   ACCOUNT          account for `signIn`
//   RESPONSES=missing  how the sandbox responds, separated by commas: see `sandbox/contracts/responseVariants.ts`
//   KEEP=1           uses the last build
//   VERBOSE=1        prints background events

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
  // As the phones on which the faults were found: forms need photos, tours cancel their selection.
  const hasPhotos = !steps.some(isButtonPath);
  const kind = { locale, isIPhone: process.env.NUMBERS === 'ios', screen, hasPhotos };
  const phone = await startPhone(kind, bundle, faults);
  try {
    for (const step of steps) await runStep(phone, step, faults);
  } catch (error) {
    faults.add({ page: phone.page, text: String(error) });
  }
  await phone.stop();
} else {
  // Each phone has its own exchange, which also needs memory.
  const count = Math.max(1, Math.floor(availableParallelism() / 2) - 1);
  const phonesOf = (isIPhone: boolean) => Array.from({ length: count }, () => ({ locale, isIPhone }));
  const [androids, iPhones] = [phonesOf(false), phonesOf(true)];
  const tryAll = async (phones: PhoneKind[], answers: string) => {
    const add: Faults['add'] = (fault) => faults.add({ ...fault, page: `${fault.page} (${answers})` });
    const start = (kind: PhoneKind) => startPhone(kind, bundle, { ...faults, add });
    console.log(`${answers}: ${await checkApp(phones, start, { ...faults, add }, answers)} pages`);
  };
  const asked = process.env.RESPONSES?.split(',');
  if (!asked || asked.includes('unchanged'))
    await Promise.all([tryAll(androids, 'unchanged'), tryAll(iPhones, 'unchanged')]);
  // Missing numbers and other types are the most common differences of servers.
  const tablets = androids.map((phone) => ({ ...phone, screen: tablet }));
  if (!asked) await Promise.all([tryAll(tablets, 'missingNumbers'), tryAll(iPhones, 'swappedTypes')]);
  if (!asked) {
    const [journeys, done] = await Promise.all([
      checkJourneys(1, bundle, faults),
      runJobs([...tours, ...flowJobs], availableParallelism(), faults),
    ]);
    console.log(`${journeys} journeys, ${done}`);
  }
  for (const answers of asked ?? [])
    if (answers !== 'unchanged') await tryAll([...androids, ...iPhones], answers);
  console.log(`${await faults.count()} faults`);
}
process.exitCode = (await faults.count()) ? 1 : 0;
