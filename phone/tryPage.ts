import { pressAll } from './curiosity';
import type { Faults } from './faults';
import { faultyTexts } from './faultyTexts';
import { lasting } from './lasting';
import type { Phone } from './phone';
import { refuseEach } from './refusals';
import { lookAt, type Sight } from './sight';
import { lostDigits } from './typing';
import { go, typed, type Way, writeWay } from './ways';

const emptySheet = ({ isSheet, texts, buttons, fields }: Sight) =>
  isSheet && !fields.length && texts.length < 2 && buttons.every(({ name }) => !name || name === 'Close')
    ? ['an empty sheet']
    : [];

/** The way back leads through the sheets and steps of a page. */
const mostStepsBack = 5;
const canBeLeft = async (phone: Phone, page: Way) => {
  const here = await go(phone, page);
  // Homes are where the way back ends, and some pages lead on to others.
  if (page[0]?.split(' ', 1)[0] !== here?.route?.name) return true;
  for (let steps = 0; steps < mostStepsBack; steps++) {
    await phone.ask('emit', 'hardwareBackPress');
    await phone.settle();
    if ((await lookAt(phone)).route?.key !== here?.route?.key) return true;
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
    for (const text of faultyTexts(sight.texts)) tell(text);
    if (emptySheet(sight).length)
      for (const text of await lasting(phone, async () => emptySheet(await lookAt(phone)))) tell(text);
    if (way.at(-1) === typed) for (const text of await lostDigits(phone)) tell(text);
  };
  phone.page = writeWay(page);
  if (!(await canBeLeft(phone, page))) tell('no way back');
  await pressAll(phone, page, pressed, inspect);
  await refuseEach(phone, page, refused, tell);
};
