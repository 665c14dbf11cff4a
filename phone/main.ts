import { availableParallelism } from 'node:os';
import { generateTexts } from '../scripts/texts';
import { buildApp, readBundle } from './bundle';
import { checkApp } from './checkApp';
import { createFaults } from './faults';
import { startPhone } from './phone';
import { take } from './steps';

// The phones' bundle in their engine, without a phone. `npm run phone` tries the whole app, as `npm test` does.
// `npm run phone -- signIn Markets texts` does what it is told, step by step: `steps.ts` lists them all.
// Settings: PHONE_ENGINE (the engine's program, else Node), LOCALE ("ar"), NUMBERS=ios, ACCOUNT (for signIn),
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

if (steps.length) {
  const phone = await startPhone({ locale, isIPhone: process.env.NUMBERS === 'ios' }, bundle, faults);
  try {
    for (const step of steps) await take(phone, step);
  } catch (error) {
    faults.add({ page: phone.page, text: String(error) });
  }
  await phone.stop();
} else {
  // Each phone has an exchange to itself, which takes some room, too.
  const phones = Math.max(1, Math.floor(availableParallelism() / 2) - 1);
  const tryKind = (isIPhone: boolean, answers: string) =>
    checkApp(() => startPhone({ locale, isIPhone }, bundle, faults), faults, phones, answers);
  for (const answers of process.env.ANSWERS?.split(',') ?? ['asEver']) {
    const before = await faults.count();
    const [pages] = await Promise.all([tryKind(false, answers), tryKind(true, answers)]);
    const found = (await faults.count()) - before;
    console.log(`${answers}: ${pages} pages, with the numbers of Android and of iPhones: ${found} faults`);
  }
}
process.exitCode = (await faults.count()) ? 1 : 0;
