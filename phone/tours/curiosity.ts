import type { Phone } from '../phone';
import { lookAt, type Sight, waitAndSee } from './sight';
import { go, pressIn, typed, type Way, writeWay } from './ways';

// Presses what stands on a page, in its tabs, and in the sheets that open, as a curious user would.

const neverPressed = /^Back$|sign out|log out|(close|delete) (the |my )?account/i;
/** What looks alike on many pages is pressed so often. */
const often = 2;
/** So many presses lead on to something else on the same page. */
const deep = 2;

/** `pressed` counts by what it says; `inspect` looks at whatever comes in front. */
export const pressAll = async (
  phone: Phone,
  page: Way,
  pressed: Map<string, number>,
  inspect: (sight: Sight, way: Way) => Promise<unknown>,
) => {
  const known = new Set<string>();
  const ways: Way[] = [page];
  for (const way of ways) {
    phone.page = writeWay(way);
    const start = await go(phone, way);
    if (!start) continue;
    await inspect(start, way);
    const isTyped = way.includes(typed);
    if (start.fields.length && !isTyped) ways.push([...way, typed]);

    /** Alike is what the app words alike; where it only shows data, what stands on the same page. */
    const kindOf = ({ wording }: Sight['buttons'][0]) => [isTyped && typed, wording || writeWay(page)].join();
    const isNew = (button: Sight['buttons'][0]) => {
      const kind = kindOf(button);
      return !known.has(kind) && (pressed.get(kind) ?? 0) < often && !neverPressed.test(button.name);
    };
    let here: Sight | undefined = await lookAt(phone);
    for (const button of start.buttons) {
      if (!isNew(button)) continue;
      if (!here?.buttons.some(({ name }) => name === button.name)) here = await go(phone, way);
      const next = [...way, button.name];
      phone.page = writeWay(next);
      const there: Sight | undefined = here && (await pressIn(phone, here, button.name));
      if (!there) continue;
      const kind = kindOf(button);
      known.add(kind);
      pressed.set(kind, (pressed.get(kind) ?? 0) + 1);
      await inspect(there, next);
      here = there;
      if (there.look === start.look) continue;

      const isOnPage = there.route?.key === start.route?.key;
      const isSamePage = there.isSheet || isOnPage;
      const presses = next.filter((step) => step !== typed).length - page.length;
      if (isSamePage && presses <= deep && there.buttons.some(isNew)) ways.push(next);
      await phone.ask('emit', 'hardwareBackPress');
      const after = await waitAndSee(phone);
      // Prices and offers move on by themselves. What a press has changed on the page itself stays so until that is opened anew.
      const isBack = after.route?.key === start.route?.key && after.isSheet === start.isSheet;
      const wasElsewhere = !isOnPage || there.isSheet !== start.isSheet || after.look === start.look;
      here = isBack && wasElsewhere ? after : undefined;
    }
  }
};
