import { availableParallelism } from 'node:os';
import { bindDemoPhone } from '../sandbox/howToSignIn';
import { generateTexts } from '../scripts/texts';
import { buildApp, readBundle } from './bundle';
import { checkApp } from './checkApp';
import { type PhoneKind, tablet } from './describePhone';
import { createFaults, type Faults } from './faults';
import { flowJobs } from './flows/flows';
import { type Job, runJobs } from './jobs';
import { checkJourneys } from './journeys';
import { startPhone } from './phone';
import { runStep } from './steps';
import { tours } from './tours/tours';
import { isButtonPath } from './tours/ways';

// Runs the phones' bundle in their JavaScript engine.
//
//   npm run phone                                      the whole app, as `npm test` does
//   npm run phone -- forms earn                        completes all forms of an area
//   npm run phone -- forms earn.redeem                 completes these forms, and those of the area that come before them
//   npm run phone -- forms 'lost earn'                 loses the responses of an area's forms, and repeats them after a restart
//   npm run phone -- tours 3                           opens the pages of one tour, which are a part of all pages
//   npm run phone -- journeys 'buys a coin'            runs one journey of `journeys.ts`
//   npm run phone -- check Deposit                     checks the main pages and this one: see `checkApp.ts`
//   npm run phone -- signIn Markets texts              single steps: see `steps.ts`
//   npm run phone -- signIn 'HomeSearchPage > typed > Grid bots' texts    follows the path of a fault, and repeats its check
//
// Environment. `forms`, `tours` and `journeys` ignore LOCALE, NUMBERS, SCREEN and RESPONSES; single steps ignore RESPONSES.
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

const [width, height] = (process.env.SCREEN ?? '').split('x').map(Number);
const screen = width && height ? { width, height } : undefined;
const requestedPhone = { locale, isIPhone: process.env.NUMBERS === 'ios', screen };
const requestedVariants = process.env.RESPONSES?.split(',');
const start = (phone: PhoneKind, phoneFaults: Faults) => startPhone(phone, bundle, phoneFaults);
/** Checks the main pages, and then all others or only `page`. `variant`: how the sandbox responds. */
const tryAll = async (phones: PhoneKind[], variant: string, page?: string) => {
  console.log(`${variant}: ${await checkApp(phones, start, faults, variant, page)} pages`);
};

const [group = '', only] = steps;
/** A tour uses a part of all pages, a flow completes the forms of an area. */
const jobs = [...tours, ...flowJobs];
if (group === 'forms' || group === 'tours') {
  const parts = jobs.flatMap(([jobGroup, part]): Job[] => {
    if (jobGroup !== group) return [];
    // "bots" selects all of "bots 0", "bots 1" and so on.
    if (!only || part === only || part.startsWith(`${only} `)) return [[group, part]];
    // "earn.redeem" is a form within the part "earn".
    return only.startsWith(`${part}.`) ? [[group, only]] : [];
  });
  console.log(await runJobs(parts, availableParallelism(), faults));
} else if (group === 'journeys') {
  // `1`: number of phones.
  console.log(`${await checkJourneys(1, bundle, faults, only)} journeys`);
} else if (group === 'check') {
  for (const variant of requestedVariants ?? ['unchanged']) await tryAll([requestedPhone], variant, only);
} else if (steps.length) {
  // Repeats the conditions in which the fault was found: in tours, the user has a phone number, and the phone has no photos.
  const isTour = steps.some((step) => isButtonPath(step) || step.startsWith('use:'));
  const phone = await startPhone({ ...requestedPhone, hasPhotos: !isTour }, bundle, faults);
  if (isTour) await bindDemoPhone(phone.sandbox.origin);
  try {
    for (const step of steps) await runStep(phone, step, faults);
  } catch (error) {
    faults.add({ page: phone.page, text: String(error) });
  }
  await phone.stop();
} else {
  // Number of Android phones, and also of iPhones. Each has its own exchange, which also needs memory.
  const count = Math.max(1, Math.floor(availableParallelism() / 2) - 1);
  const phonesOf = (isIPhone: boolean) => Array.from({ length: count }, () => ({ locale, isIPhone }));
  const [androids, iPhones] = [phonesOf(false), phonesOf(true)];
  if (!requestedVariants || requestedVariants.includes('unchanged'))
    await Promise.all([tryAll(androids, 'unchanged'), tryAll(iPhones, 'unchanged')]);
  // Missing numbers and other types are the most common differences of servers.
  const tablets = androids.map((phone) => ({ ...phone, screen: tablet }));
  if (!requestedVariants)
    await Promise.all([tryAll(tablets, 'missingNumbers'), tryAll(iPhones, 'swappedTypes')]);
  if (!requestedVariants) {
    const [journeys, done] = await Promise.all([
      checkJourneys(1, bundle, faults),
      runJobs(jobs, availableParallelism(), faults),
    ]);
    console.log(`${journeys} journeys, ${done}`);
  }
  for (const variant of requestedVariants ?? [])
    if (variant !== 'unchanged') await tryAll([...androids, ...iPhones], variant);
  console.log(`${await faults.count()} faults`);
}
process.exitCode = (await faults.count()) ? 1 : 0;
