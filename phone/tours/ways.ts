import { openPage } from '../openPage';
import type { Phone } from '../phone';
import { tap } from '../tap';
import { describeScreen, describeSettledScreen, type ScreenDescription } from './sight';
import { fillAll } from './typing';

// Paths through the app. Each reported fault has one that leads to it: "HomeSearchPage > typed > Grid bots". The first step is a
// page, "typed" fills all fields, and each other step is the name of a button.

export type ButtonPath = readonly string[];
const arrow = ' > ';
export const isButtonPath = (text: string) => text.includes(arrow);
export const parseButtonPath = (text: string): ButtonPath => text.split(arrow);
export const formatButtonPath = (path: ButtonPath) => path.join(arrow);

export const typed = 'typed';
export const home = 'main';

/** Presses a button, and reads the result. Undefined if there is no such button. */
export const pressIn = async (phone: Phone, { buttons }: ScreenDescription, name: string) => {
  const button = buttons.find((one) => one.name === name);
  if (!button) return undefined;
  await tap(phone, button.view);
  return describeSettledScreen(phone);
};

/** Maximum number of sheets on top of each other. */
const maxOpenSheets = 5;

/** Closes everything, and opens the home page or another one. */
export const goHome = async (phone: Phone, start = home) => {
  await phone.call('emit', 'hardwareBackPress');
  for (let closed = 0; closed < maxOpenSheets; closed++) {
    // False if an open page asks the user before it closes.
    const isHome = await phone.call('goHome', start);
    if (isHome && !(await describeScreen(phone)).isSheet) return;
    const { isSheet, buttons } = await describeSettledScreen(phone);
    const leave = buttons.find(({ name }) => name === 'Leave');
    if (leave) await tap(phone, leave.view);
    else if (isSheet) await phone.call('emit', 'hardwareBackPress');
  }
};

/** A page without requests and live data. Opening the home page each time would take longer than most tests. */
const quietPage = 'AppAbout';
/**
 * Closes all pages, and opens the quiet one. `follow` then opens the first page of the path on top of it. Paths that begin with
 * the quiet page or the home page start from the home page.
 */
export const goToStart = (phone: Phone, [page]: ButtonPath) =>
  goHome(phone, page === home || page === quietPage ? home : quietPage);

/** Follows a path after `goToStart`. Undefined if a step is no longer there. */
export const follow = async (
  phone: Phone,
  [page = '', ...steps]: ButtonPath,
): Promise<ScreenDescription | undefined> => {
  if (page !== home) await openPage(phone, page);
  let screen: ScreenDescription | undefined = await describeSettledScreen(phone);
  for (const step of steps) {
    if (!screen) return undefined;
    if (step === typed) {
      await fillAll(phone);
      screen = await describeSettledScreen(phone);
    } else screen = await pressIn(phone, screen, step);
  }
  return screen;
};

/** Follows a path after leaving the current page. Undefined if a step is no longer there. */
export const go = async (phone: Phone, path: ButtonPath) => {
  await goToStart(phone, path);
  return follow(phone, path);
};
