import type { PhoneKind } from './describePhone';
import { commandOf, type Faults } from './faults';
import { faultyTexts } from './faultyTexts';
import { textsOf } from './page';
import type { Phone } from './phone';
import {
  changeAnswers,
  fill,
  findMisplaced,
  findMisplacedMenu,
  hiddenByKeyboard,
  press,
  see,
  signIn,
  visit,
} from './steps';
import { goHome } from './tours/ways';

// Checks that every kind of phone has to pass.

/** Pages send up to twenty requests. A page that refetches in a loop sends hundreds. */
const maxRequests = 100;

const inspectTexts = async (phone: Phone, faults: Faults) => {
  const { page } = await phone.readScreen();
  for (const text of faultyTexts(textsOf(page))) faults.add({ page: phone.page, text });
};
const inspectPlaces = async (phone: Phone, faults: Faults) => {
  for (const text of await findMisplaced(phone)) faults.add({ page: phone.page, text });
};
const inspect = async (phone: Phone, faults: Faults) => {
  await inspectTexts(phone, faults);
  await inspectPlaces(phone, faults);
};

const walkThrough = async (phone: Phone, faults: Faults) => {
  for (const tab of ['Markets', 'Earn', 'Home', 'Bots']) {
    // Faults are reported with this name.
    phone.page = tab;
    await press(phone, tab);
    await inspect(phone, faults);
  }
  // "#1" is the first button with this name.
  await press(phone, 'ETH/USDT#1');
  await see(phone, 'Details');
  await inspect(phone, faults);
  // Also closes the notice about stop-limit orders, which opens with the bots.
  await goHome(phone);

  phone.page = 'Trade';
  await press(phone, 'Trade');
  for (const text of await findMisplacedMenu(phone, 'This pair only')) faults.add({ page: phone.page, text });
  await fill(phone, 'Price', '50000');
  await fill(phone, 'Amount (BTC)', '0.01');
  await press(phone, 'Buy');
  await see(phone, "Don't show this again");
  await inspect(phone, faults);
  // "{amount}" matches any value.
  await press(phone, 'Buy {amount}');
  // Two older orders are listed above the new one.
  await press(phone, 'Edit#3');
  await inspect(phone, faults);
};

/**
 * Uses the app, and opens every page once, spread over several phones. Returns the number of pages. `answers`: how the sandbox
 * responds, as listed in `sandbox/contracts/responseVariants.ts`; "unchanged" is normal. `only` selects a single page.
 */
export const checkApp = async (
  phones: PhoneKind[],
  start: (kind: PhoneKind, faults: Faults) => Promise<Phone>,
  allFaults: Faults,
  answers: string,
  only?: string,
) => {
  let names: Promise<string[]> | undefined;
  let opened = 0;
  const use = async (kind: PhoneKind, index: number) => {
    // One Android phone and one iPhone also walk through the main pages.
    const isFirstOfSystem = phones.findIndex(({ isIPhone }) => isIPhone === kind.isIPhone) === index;
    const add: Faults['add'] = (fault) =>
      allFaults.add({
        ...fault,
        page: `${fault.page} (${answers})`,
        command: commandOf(kind, ['check', fault.page], answers),
      });
    const faults: Faults = { ...allFaults, add };
    const phone = await start(kind, faults);
    try {
      // Empty responses would prevent the sign-in, so they start after it. They also leave no bots or orders to walk through.
      const isChangedAfterSignIn = answers === 'empty';
      if (!isChangedAfterSignIn) await changeAnswers(phone, answers);
      await signIn(phone);
      if (isChangedAfterSignIn) await changeAnswers(phone, answers);
      names ??= phone.call('pageNames').then((all) => all.filter((name) => !only || name === only));
      if (isFirstOfSystem && !isChangedAfterSignIn) await walkThrough(phone, faults);
      // Each phone takes the next page of a common list.
      const pages = await names;
      for (let name = pages.pop(); name; name = pages.pop()) {
        const requestsBefore = phone.requestedEndpoints().length;
        await visit(phone, name, async () => {
          await inspectTexts(phone, faults);
          // The layout hardly depends on the responses, so changed ones are only checked on phones with an unusual screen.
          if (answers === 'unchanged' || kind.screen) await inspectPlaces(phone, faults);
          if (answers !== 'unchanged') return;
          for (const text of await hiddenByKeyboard(phone)) faults.add({ page: name, text });
        });
        const requests = phone.requestedEndpoints().length - requestsBefore;
        if (requests > maxRequests) faults.add({ page: name, text: `asked the servers ${requests} times` });
        opened++;
      }
    } catch (error) {
      faults.add({ page: phone.page, text: String(error) });
    } finally {
      await phone.stop();
    }
  };
  await Promise.all(phones.map(use));
  return opened;
};
