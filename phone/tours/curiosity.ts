import type { Phone } from '../phone';
import { describeScreen, describeSettledScreen, type ScreenDescription } from './sight';
import { type ButtonPath, formatButtonPath, go, pressIn, typed } from './ways';

// Presses every button of a page, including those in its tabs and sheets.

const neverPressed = /^Back$|sign out|log out|(close|delete) (the |my )?account/i;
/** Maximum number of pages on which buttons with the same text are pressed. */
const maxPressesPerKind = 2;
/** Buttons that appear after at most this many presses are pressed, too, such as those of a sheet that a tab's button opens. */
const maxDepth = 2;

/** Counts the presses by kind of button in `pressed`, and calls `inspect` after each press. */
export const pressAll = async (
  phone: Phone,
  page: ButtonPath,
  pressed: Map<string, number>,
  inspect: (screen: ScreenDescription, path: ButtonPath) => Promise<unknown>,
) => {
  /** Kinds of buttons that were already pressed on this page. */
  const known = new Set<string>();
  // Grows while the loop runs: a press that reveals new buttons adds its path.
  const paths: ButtonPath[] = [page];
  for (const path of paths) {
    phone.page = formatButtonPath(path);
    const start = await go(phone, path);
    if (!start) continue;
    await inspect(start, path);
    // A page with fields is visited once more after `typed`, which fills them in: its buttons can then lead further.
    const isTyped = path.includes(typed);
    if (start.fields.length && !isTyped) paths.push([...path, typed]);

    /** The app's text for the button. Buttons that only show data are counted for each page. */
    const kindOf = ({ wording }: ScreenDescription['buttons'][0]) =>
      [isTyped && typed, wording || formatButtonPath(page)].join();
    const isNew = (button: ScreenDescription['buttons'][0]) => {
      const kind = kindOf(button);
      return (
        !known.has(kind) && (pressed.get(kind) ?? 0) < maxPressesPerKind && !neverPressed.test(button.name)
      );
    };
    // Read again, as `inspect` can reload the page. Undefined if the path has to be followed again before the next press.
    let current: ScreenDescription | undefined = await describeScreen(phone);
    for (const button of start.buttons) {
      if (!isNew(button)) continue;
      if (!current?.buttons.some(({ name }) => name === button.name)) current = await go(phone, path);
      const next = [...path, button.name];
      phone.page = formatButtonPath(next);
      const opened: ScreenDescription | undefined = current && (await pressIn(phone, current, button.name));
      if (!opened) continue;
      const kind = kindOf(button);
      known.add(kind);
      pressed.set(kind, (pressed.get(kind) ?? 0) + 1);
      await inspect(opened, next);
      current = opened;
      if (opened.look === start.look) continue;

      const isSameRoute = opened.route?.key === start.route?.key;
      // The buttons of sheets are pressed, too.
      const isPartOfPage = opened.isSheet || isSameRoute;
      const presses = next.filter((step) => step !== typed).length - page.length;
      if (isPartOfPage && presses <= maxDepth && opened.buttons.some(isNew)) paths.push(next);
      await phone.call('emit', 'hardwareBackPress');
      const after = await describeSettledScreen(phone);
      // Back undoes a press that has opened another page or a sheet: a different look then only comes from live data. Other
      // presses, such as those of tabs, are only undone if the page looks as before.
      const isBack = after.route?.key === start.route?.key && after.isSheet === start.isSheet;
      const isRestored = !isSameRoute || opened.isSheet !== start.isSheet || after.look === start.look;
      current = isBack && isRestored ? after : undefined;
    }
  }
};
