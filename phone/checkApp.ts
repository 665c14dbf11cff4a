import type { Faults } from './faults';
import { textsOf } from './page';
import type { Phone } from './phone';
import { changeAnswers, fill, hiddenByKeyboard, misplacedOn, press, see, signIn, visit } from './steps';

// What must work on every phone.

/** A failed page, and texts whose values were never filled in. */
const faultyText = /ran into a problem|, (plural|select),|\{\w+\}|NaN|undefined|\bnull\b|\b1970\b|\[object /;

const inspect = async (phone: Phone, faults: Faults) => {
  const { page } = await phone.look();
  const texts = textsOf(page).filter((text) => faultyText.test(text));
  for (const text of [...texts, ...(await misplacedOn(phone))]) faults.add({ page: phone.page, text });
};

const walkThrough = async (phone: Phone, faults: Faults) => {
  for (const tab of ['Markets', 'Earn', 'Home', 'Bots']) {
    phone.page = tab;
    await press(phone, tab);
    await inspect(phone, faults);
  }
  await press(phone, 'ETH/USDT#1');
  await see(phone, 'About this bot');
  await inspect(phone, faults);
  await phone.ask('goHome');

  phone.page = 'Trade';
  await press(phone, 'Trade');
  await fill(phone, 'Price', '50000');
  await fill(phone, 'Amount', '0.01');
  await press(phone, 'Buy');
  await see(phone, "Don't show this again");
  await inspect(phone, faults);
  await press(phone, 'Buy');
  // Two orders stood there before.
  await press(phone, 'Edit#3');
  await inspect(phone, faults);
};

/** Uses the app, and opens every page, on several phones side by side. Tells how many pages there were. */
export const checkApp = async (
  start: () => Promise<Phone>,
  faults: Faults,
  phones: number,
  answers: string,
) => {
  let names: Promise<string[]> | undefined;
  let opened = 0;
  const use = async (_: unknown, place: number) => {
    const phone = await start();
    try {
      // Nobody can sign in where servers answer nothing at all.
      const isLate = answers === 'empty';
      if (!isLate) await changeAnswers(phone, answers);
      await signIn(phone);
      if (isLate) await changeAnswers(phone, answers);
      names ??= phone.ask('pageNames');
      if (place === 0) await walkThrough(phone, faults);
      // Whoever is free opens the next one.
      const pages = await names;
      for (let name = pages.pop(); name; name = pages.pop()) {
        await visit(phone, name, async () => {
          await inspect(phone, faults);
          for (const text of await hiddenByKeyboard(phone)) faults.add({ page: name, text });
        });
        opened++;
      }
    } catch (error) {
      faults.add({ page: phone.page, text: String(error) });
    } finally {
      await phone.stop();
    }
  };
  await Promise.all(Array.from({ length: phones }, use));
  return opened;
};
