/*
 * Tries one share of the app's pages and messages the parent process: faults as they are found,
 * then the totals. The pages share one signed-in phone, whose language and sign-in are restored
 * between them. After an error, a new phone takes over for the next page.
 */
import { bindDemoPhone } from '../sandbox/howToSignIn';
import { readBundle } from './bundle';
import type { Faults } from './faults';
import { eachToShow } from './openPage';
import { startPhone } from './phone';
import { lookAt } from './sight';
import { signIn } from './steps';
import { type News, tourCount } from './tours';
import { tryPage } from './tryPage';
import { goHome, home, type Way } from './ways';

// One of the tours through the app, in a process of its own.

const place = Number(process.argv[2]);
const tell = (news: News) => process.send?.(news);
const faults: Pick<Faults, 'add'> = { add: (fault) => void tell({ fault }) };
const bundle = await readBundle();

const start = async () => {
  const phone = await startPhone({ locale: 'en-US', isIPhone: place % 2 === 1 }, bundle, faults);
  await bindDemoPhone(phone.sandbox.origin);
  await signIn(phone);
  return phone;
};

let phone = await start();
const tabs = ['Home', 'Markets', 'Trade', 'Bots', 'Earn'].map((tab) => [home, tab]);
const names = eachToShow(phone.sandbox.exchange(), await phone.ask('pageNames'));
/**
 * Deals the pages out in turn: if `tourCount` were 4, place 1 would get indexes 1, 5 and 9.
 */
const pages: Way[] = [...tabs, ...names.map((name) => [name])].filter((_, i) => i % tourCount === place);
/**
 * Outlives a replaced phone, so later pages still know what was done before the error.
 */
const done = { pressed: new Map<string, number>(), refused: new Set<string>() };
for (const page of pages) {
  try {
    await tryPage(phone, page, done, faults);
    // Some buttons change the language, and some sign their user out.
    await phone.ask('speak', 'en');
    await goHome(phone);
    await phone.settle();
    if ((await lookAt(phone)).buttons.some(({ name }) => name === 'Sign in')) await signIn(phone);
  } catch (error) {
    faults.add({ page: phone.page, text: String(error) });
    await phone.stop();
    // An error in this restart is not caught and ends the tour.
    phone = await start();
  }
}
await phone.stop();
const presses = [...done.pressed.values()].reduce((sum, count) => sum + count, 0);
tell({ pages: pages.length, presses, refusals: done.refused.size });
// An open channel to the parent would keep this process running.
process.disconnect();
