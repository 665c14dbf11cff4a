import type { Faults } from '../faults';
import { faultyTexts } from '../faultyTexts';
import { lasting } from '../lasting';
import type { Phone } from '../phone';
import { tap } from '../tap';
import { pressAll } from './curiosity';
import { refuseEach } from './refusals';
import { lookAt, type Sight, waitAndSee } from './sight';
import { lostDigits } from './typing';
import { go, typed, type Way, writeWay } from './ways';

const emptySheet = ({ isSheet, isBlank, fields, buttons }: Sight) =>
  isSheet && isBlank && !fields.length && buttons.every(({ name }) => !name || name === 'Close')
    ? ['an empty sheet']
    : [];

/** What is wrong with what is in front. */
const faultsOf = async (phone: Phone, sight: Sight, way: Way) => [
  ...faultyTexts(sight.texts),
  ...(emptySheet(sight).length ? await lasting(phone, async () => emptySheet(await lookAt(phone))) : []),
  ...(way.at(-1) === typed ? await lostDigits(phone) : []),
];

/** The way back leads through the sheets and steps of a page. */
const mostStepsBack = 5;
const canBeLeft = async (phone: Phone, page: Way) => {
  const start = await go(phone, page);
  // Homes are where the way back ends, and some pages lead on to others.
  if (page[0]?.split(' ', 1)[0] !== start?.route?.name) return true;
  let here = start;
  for (let steps = 0; steps < mostStepsBack; steps++) {
    await phone.ask('emit', 'hardwareBackPress');
    const next = await waitAndSee(phone);
    if (next.route?.key !== start?.route?.key) return true;
    // Some sheets want an answer: their first button says no.
    const no = next.isSheet && next.look === here?.look && next.buttons[0];
    if (no) await tap(phone, no.view);
    here = next;
  }
  return false;
};

/** What was done on other pages already. */
export interface Done {
  pressed: Map<string, number>;
  refused: Set<string>;
}

/** Does on a page whatever its users and servers may do, and tells what comes to harm. */
export const tryPage = async (
  phone: Phone,
  page: Way,
  { pressed, refused }: Done,
  faults: Pick<Faults, 'add'>,
) => {
  const tell = (text: string) => faults.add({ page: phone.page, text });
  const inspect = async (sight: Sight, way: Way) => {
    const found = await faultsOf(phone, sight, way);
    if (!found.length) return;
    // What was only late is in its place when somebody comes this way again.
    const again = await go(phone, way);
    const foundAgain = again ? await faultsOf(phone, again, way) : found;
    for (const text of found) if (foundAgain.includes(text)) tell(text);
  };
  phone.page = writeWay(page);
  if (!(await canBeLeft(phone, page)) && !(await canBeLeft(phone, page))) tell('no way back');
  await pressAll(phone, page, pressed, inspect);
  await refuseEach(phone, page, refused, tell);
};
