import type { Phone } from '../phone';
import { describeScreen, describeSettledScreen, type ScreenDescription } from './sight';
import { type ButtonPath, formatButtonPath, go, pressIn, typed } from './ways';

// Presses every button of a page, including those in its tabs and sheets.

const neverPressed = /^Back$|sign out|log out|(close|delete) (the |my )?account/i;
/** Buttons with the same text are pressed on this many pages. */
const maxPressesPerKind = 2;
/** Number of presses that can follow each other on a page, such as opening a tab and then a sheet. */
const maxDepth = 2;

/** Counts the presses by kind of button in `pressed`, and calls `inspect` after each press. */
export const pressAll = async (
  phone: Phone,
  page: ButtonPath,
  pressed: Map<string, number>,
  inspect: (sight: ScreenDescription, way: ButtonPath) => Promise<unknown>,
) => {
  const known = new Set<string>();
  const ways: ButtonPath[] = [page];
  for (const way of ways) {
    phone.page = formatButtonPath(way);
    const start = await go(phone, way);
    if (!start) continue;
    await inspect(start, way);
    const isTyped = way.includes(typed);
    if (start.fields.length && !isTyped) ways.push([...way, typed]);

    /** The app's text for the button. Buttons that only show data are counted for each page. */
    const kindOf = ({ wording }: ScreenDescription['buttons'][0]) =>
      [isTyped && typed, wording || formatButtonPath(page)].join();
    const isNew = (button: ScreenDescription['buttons'][0]) => {
      const kind = kindOf(button);
      return (
        !known.has(kind) && (pressed.get(kind) ?? 0) < maxPressesPerKind && !neverPressed.test(button.name)
      );
    };
    let current: ScreenDescription | undefined = await describeScreen(phone);
    for (const button of start.buttons) {
      if (!isNew(button)) continue;
      if (!current?.buttons.some(({ name }) => name === button.name)) current = await go(phone, way);
      const next = [...way, button.name];
      phone.page = formatButtonPath(next);
      const opened: ScreenDescription | undefined = current && (await pressIn(phone, current, button.name));
      if (!opened) continue;
      const kind = kindOf(button);
      known.add(kind);
      pressed.set(kind, (pressed.get(kind) ?? 0) + 1);
      await inspect(opened, next);
      current = opened;
      if (opened.look === start.look) continue;

      const isOnPage = opened.route?.key === start.route?.key;
      const isSamePage = opened.isSheet || isOnPage;
      const presses = next.filter((step) => step !== typed).length - page.length;
      if (isSamePage && presses <= maxDepth && opened.buttons.some(isNew)) ways.push(next);
      await phone.call('emit', 'hardwareBackPress');
      const after = await describeSettledScreen(phone);
      // The page has to be opened again if the press has changed it. Changes of live data don't count.
      const isBack = after.route?.key === start.route?.key && after.isSheet === start.isSheet;
      const wasElsewhere = !isOnPage || opened.isSheet !== start.isSheet || after.look === start.look;
      current = isBack && wasElsewhere ? after : undefined;
    }
  }
};
