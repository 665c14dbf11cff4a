import { bindDemoPhone } from '../../sandbox/howToSignIn';
import { readBundle } from '../bundle';
import { commandOf, type Fault } from '../faults';
import { startJob } from '../jobs';
import { pageVariants } from '../openPage';
import { startPhone } from '../phone';
import { signIn } from '../steps';
import { describeSettledScreen } from './sight';
import { pagesOf } from './tours';
import { tryPage } from './tryPage';
import { type ButtonPath, formatButtonPath, go, goHome, home, isButtonPath } from './ways';

// Runs one tour as a separate process: opens its part of the app's pages (see `pagesOf`), and presses all buttons there.

const { part, faults: allFaults, end } = startJob();
const tour = Number(part);
// Half of the tours use iPhones.
const kind = { locale: 'en-US', isIPhone: tour % 2 === 1 };
// Adds the command that repeats the fault: it presses the same buttons, or checks the same page.
const faults = {
  add: (fault: Fault) => {
    const step = isButtonPath(fault.page) ? fault.page : `use:^${fault.page}$`;
    allFaults.add({ ...fault, command: commandOf(kind, ['signIn', step]) });
  },
};
const bundle = await readBundle();

const start = async () => {
  const phone = await startPhone(kind, bundle, faults);
  // Adds a phone number to the demo account, as some pages require a second factor.
  await bindDemoPhone(phone.sandbox.origin);
  await signIn(phone);
  return phone;
};

let phone = await start();
const tabs = ['Home', 'Markets', 'Trade', 'Bots', 'Earn'].map((tab) => [home, tab]);
const names = pageVariants(phone.sandbox.exchange(), await phone.call('pageNames'));
// The main pages take longest: the first five tours begin with one each.
const pages: ButtonPath[] = [...tabs.slice(tour, tour + 1), ...pagesOf(tour, names).map((name) => [name])];
/** Number of presses by kind of button, and endpoints whose failure was tested, so that later pages skip them. */
const done = { pressed: new Map<string, number>(), rejected: new Set<string>() };
/** Restores the language and signs in again, as some buttons change that. */
const restoreAccount = async () => {
  await phone.call('setLanguage', 'en');
  const offersSignIn = async () =>
    (await describeSettledScreen(phone)).buttons.some(({ name }) => name === 'Sign in');
  // The pages for signing in always have this button, so the home page decides.
  if (!(await offersSignIn())) return;
  await goHome(phone);
  if (await offersSignIn()) await signIn(phone);
};
for (const page of pages) {
  phone.page = formatButtonPath(page);
  if (process.env.VERBOSE) console.log(`  tour ${tour}: ${phone.page}`);
  try {
    await go(phone, page);
    await restoreAccount();
    await tryPage(phone, page, done, faults);
  } catch (error) {
    faults.add({ page: phone.page, text: String(error) });
    await phone.stop();
    phone = await start();
  }
}
await phone.stop();
const presses = [...done.pressed.values()].reduce((sum, count) => sum + count, 0);
end({ 'pages in use': pages.length, presses, 'failed requests': done.rejected.size });
