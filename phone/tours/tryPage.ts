import type { Faults } from '../faults';
import { faultyTexts } from '../faultyTexts';
import { findPersistent } from '../findPersistent';
import type { Phone } from '../phone';
import { tap } from '../tap';
import { pressAll } from './curiosity';
import { findEndlessRequests } from './endlessRequests';
import { failEachEndpoint, failingEndpointOf } from './outages';
import { describeScreen, describeSettledScreen, type ScreenDescription } from './sight';
import { findDroppedDigits } from './typing';
import { type ButtonPath, formatButtonPath, go, typed } from './ways';

const findEmptySheet = ({ isSheet, isBlank, fields, buttons }: ScreenDescription) =>
  isSheet && isBlank && !fields.length && buttons.every(({ name }) => !name || name === 'Close')
    ? ['an empty sheet']
    : [];

/** Returns a text for each fault in the visible part of the app. */
const faultsOf = async (phone: Phone, screen: ScreenDescription, path: ButtonPath) => [
  ...faultyTexts(screen.texts),
  ...(findEmptySheet(screen).length
    ? await findPersistent(phone, async () => findEmptySheet(await describeScreen(phone)))
    : []),
  ...(await findEndlessRequests(phone)),
  // The last step filled all fields.
  ...(path.at(-1) === typed ? await findDroppedDigits(phone) : []),
];

/** Maximum number of sheets and steps to close before a page is left. */
const maxStepsBack = 5;
const canBeLeft = async (phone: Phone, page: ButtonPath) => {
  const start = await go(phone, page);
  // "gridProDetail grid_v5" opens the route "gridProDetail". If another route has opened, it is a main page, where Back closes
  // the app, or a page that leads to another one.
  if (page[0]?.split(' ', 1)[0] !== start?.route?.name) return true;
  let here = start;
  for (let steps = 0; steps < maxStepsBack; steps++) {
    await phone.call('emit', 'hardwareBackPress');
    const next = await describeSettledScreen(phone);
    if (next.route?.key !== start?.route?.key) return true;
    // If Back changes nothing, the sheet requires an answer. Its first button cancels.
    const cancelButton = next.isSheet && next.look === here?.look && next.buttons[0];
    if (cancelButton) await tap(phone, cancelButton.view);
    here = next;
  }
  return false;
};

/** What this tour has already tested on other pages. A tour opens a part of the app's pages. */
export interface Done {
  /** Number of presses by kind of button. */
  pressed: Map<string, number>;
  /** Endpoints whose failure was tested. */
  rejected: Set<string>;
}

/** Follows the path of a reported fault, and repeats the check at its end. */
export const repeatPath = async (phone: Phone, path: ButtonPath, faults: Pick<Faults, 'add'>) => {
  phone.page = formatButtonPath(path);
  const report = (text: string) => faults.add({ page: phone.page, text });
  // Paths that end with "without ENDPOINT" lead to a fault that occurred while this endpoint failed.
  const endpoint = failingEndpointOf(path.at(-1));
  if (endpoint !== undefined) return failEachEndpoint(phone, path.slice(0, -1), new Set(), report, endpoint);
  const sight = await go(phone, path);
  if (!sight) throw new Error('This path no longer exists.');
  for (const text of await faultsOf(phone, sight, path)) report(text);
};

/** Runs all checks on a page: back button, all buttons, number fields, and failing requests. */
export const tryPage = async (
  phone: Phone,
  page: ButtonPath,
  { pressed, rejected }: Done,
  faults: Pick<Faults, 'add'>,
) => {
  const report = (text: string) => faults.add({ page: phone.page, text });
  const inspect = async (screen: ScreenDescription, path: ButtonPath) => {
    const found = await faultsOf(phone, screen, path);
    if (!found.length) return;
    // Faults that are gone at the second visit were only caused by slow loading. If the path is gone, all are reported.
    const again = await go(phone, path);
    const foundAgain = again ? await faultsOf(phone, again, path) : found;
    for (const text of found) if (foundAgain.includes(text)) report(text);
  };
  phone.page = formatButtonPath(page);
  // Reports only faults that occur twice.
  if (!(await canBeLeft(phone, page)) && !(await canBeLeft(phone, page))) report('no way back');
  await pressAll(phone, page, pressed, inspect);
  await failEachEndpoint(phone, page, rejected, report);
};
