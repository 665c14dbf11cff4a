import { demoSignIn } from '../sandbox/account/accounts';
import type { Faults } from './faults';
import { findPersistent } from './findPersistent';
import { findCovered, misplaced, placesOf } from './layout';
import { openPage, pageVariants } from './openPage';
import { canFill, canPress, fieldsOf, findViews, outlineOf, textsOf, topLayerOf } from './page';
import type { Phone } from './phone';
import { tap } from './tap';
import { repeatPath, tryPage } from './tours/tryPage';
import { enter } from './tours/typing';
import { goToStart, isButtonPath, parseButtonPath } from './tours/ways';

// Steps of a user: press, type, look.

/** Milliseconds of the phone's time until a missing element counts as a failure. */
const maxWait = 20_000;
const period = 200;

/** Repeats an attempt until it succeeds. */
export const until = async (phone: Phone, what: string, attempt: () => Promise<boolean>) => {
  for (let waited = 0; !(await attempt()); waited += period) {
    if (waited >= maxWait) throw new Error(`Never came: ${what}`);
    await phone.advance(period);
  }
};

/** Milliseconds before a press. The app ignores presses on elements that have only just appeared. */
const pressDelay = 800;

/**
 * Presses a button by its English name, whatever the phone's language: "Buy", "Buy#2" for the second one, "Futures…" for the start
 * of a name, "{amount}" for any value.
 */
export const press = async (phone: Phone, wanted: string) => {
  const [, name = wanted, count] = wanted.match(/^(.*)#(\d+)$/) ?? [];
  let hasWaited = false;
  await until(phone, `"${wanted}" to press`, async () => {
    const { page, frames } = await phone.readScreen();
    // Without a number, the last one: a page's title can have the same text as its button, which comes later.
    const view = findViews(page, phone.words(name), canPress).at(count ? Number(count) - 1 : -1);
    if (!view) return false;
    if (!hasWaited) {
      hasWaited = true;
      await phone.advance(pressDelay);
      return false;
    }
    const { x = 0, y = 0, width = 0, height = 0 } = placesOf(page, frames).get(view.tag) ?? {};
    await tap(phone, view, { pageX: x + width / 2, pageY: y + height / 2 });
    return true;
  });
  await phone.settle();
};

/** Types into the first field with this label, or into the second one for "Price#2". */
export const fill = (phone: Phone, label: string, text: string) =>
  until(phone, `the field "${label}"`, async () => {
    const { page } = await phone.readScreen();
    const [, name = label, count = '1'] = label.match(/^(.*)#(\d+)$/) ?? [];
    const field = findViews(topLayerOf(page), phone.words(name), canFill)[Number(count) - 1];
    if (!field) return false;
    await enter(phone, field, text);
    return true;
  });

/** Height of a typical keyboard in points. */
const keyboard = 308;
/** Height of the system's navigation bar below the keyboard. */
const systemBar = 24;

/** Opens the keyboard for the last field. Returns the buttons that it covers and that can't be scrolled into view. */
const focusLastField = async (phone: Phone) => {
  const field = fieldsOf(topLayerOf((await phone.readScreen()).page)).at(-1);
  if (!field) return [];
  await phone.call('dispatchEvent', field.tag, 'topFocus');
  const { width, height } = phone.screen;
  const keyboardTop = height - systemBar - keyboard;
  const endCoordinates = { screenX: 0, screenY: keyboardTop, width, height: keyboard };
  await phone.call('emit', 'keyboardDidShow', { endCoordinates, duration: 0, easing: 'keyboard' });
  const hidden = await findPersistent(phone, async () => {
    const { page, frames } = await phone.readScreen();
    return findCovered(keyboardTop, page, frames, topLayerOf(page));
  });
  await phone.call('dispatchEvent', field.tag, 'topBlur');
  await phone.call('emit', 'keyboardDidHide', { endCoordinates, duration: 0, easing: 'keyboard' });
  return hidden.map((name) => `${name} lies under the keyboard`);
};

/** Repeats the check while the page is loading, as fields can be replaced until then. */
export const hiddenByKeyboard = async (phone: Phone) => {
  let hidden = await focusLastField(phone);
  for (let attempts = 0; hidden.length && attempts < 10; attempts++) {
    await phone.settle();
    hidden = await focusLastField(phone);
  }
  return hidden;
};

/** The only page that uses the whole width of wide screens. */
const widePage = 'MarketLandscapePage';

/** Layout faults of the current page. */
export const findMisplaced = (phone: Phone) =>
  findPersistent(phone, async () => {
    const [{ page, frames }, route] = await Promise.all([phone.readScreen(), phone.call('currentPage')]);
    const barTop = phone.screen.height - systemBar;
    const covered = findCovered(barTop, page, frames).map((name) => `${name} lies under the system's bar`);
    const maxWidth = route?.name === widePage ? phone.screen.width : undefined;
    return [...misplaced(page, frames, maxWidth), ...covered];
  });

export const see = (phone: Phone, text: string) =>
  until(phone, `"${text}"`, async () => {
    const { page } = await phone.readScreen();
    return findViews(page, phone.words(text), () => true).length > 0;
  });

/** Returns the newest unused verification code that was sent to this e-mail address or phone number. */
export const codeFor = async (phone: Phone, receiver: string) => {
  let code = '';
  await until(phone, 'the code', async () => {
    const reply = await fetch(`${phone.sandbox.origin}/sandbox/mails?to=${encodeURIComponent(receiver)}`);
    const [mail] = (await reply.json()) as { code: string; isUsed: boolean }[];
    code = mail?.code ?? '';
    return mail?.isUsed === false;
  });
  return code;
};

export const signIn = async (phone: Phone, account = process.env.ACCOUNT ?? demoSignIn.account) => {
  await press(phone, 'Sign in');
  await press(phone, 'Continue with e-mail');
  await fill(phone, 'E-mail address', account);
  await fill(phone, 'Password', demoSignIn.password);
  await press(phone, 'Sign in');
  const isShown = async (name: string) =>
    findViews((await phone.readScreen()).page, phone.words(name), () => true).length > 0;
  await until(
    phone,
    'the end of the sign-in',
    async () => (await isShown('E-mail code')) || isShown('Assets'),
  );
  // The fingerprint replaces the code if it was set up before a restart.
  if (!(await isShown('E-mail code'))) return;
  await fill(phone, 'E-mail code', await codeFor(phone, account));
  await press(phone, 'Confirm');
  await see(phone, 'Assets');
};

/** Checks that a menu opens next to its button, also on wide screens. */
export const findMisplacedMenu = async (phone: Phone, name: string) => {
  await press(phone, name);
  const found = await findPersistent(phone, async () => {
    const { page, frames } = await phone.readScreen();
    const places = placesOf(page, frames);
    // The open menu contains the selected option, which has the same name as the button.
    const [button, chosen] = findViews(page, phone.words(name), canPress).map(({ tag }) => places.get(tag));
    const isBeside =
      button && chosen && chosen.x < button.x + button.width && button.x < chosen.x + chosen.width;
    return isBeside ? [] : [`The menu "${name}" opens elsewhere`];
  });
  // Selects the same option again, which closes the menu.
  await press(phone, name);
  return found;
};

/** Changes how the sandbox responds. `sandbox/contracts/responseVariants.ts` lists the kinds. */
export const changeAnswers = async ({ sandbox }: Phone, kind: string) => {
  const reply = await sandbox.simulate('responses', { kind });
  if (!reply.ok) throw new Error(await reply.text());
};

/** Returns all texts of the page in one line. */
export const readPage = async (phone: Phone) => {
  const { page } = await phone.readScreen();
  // Animated digits contain all ten digits.
  const texts = textsOf(page).filter((text) => !/^\d?$/.test(text));
  return texts.join(' | ').replaceAll('\n', ' ');
};

/** Opens a page, and leaves it again. Fault reports contain `phone.page`. */
export const visit = async (phone: Phone, name: string, look: () => Promise<unknown>) => {
  phone.page = name;
  await openPage(phone, name);
  await phone.settle();
  await look();
  await goToStart(phone, [name]);
};

const visitMatching = async (phone: Phone, pattern: string, look: (page: string) => Promise<unknown>) => {
  for (const name of await phone.call('pageNames'))
    if (new RegExp(pattern).test(name)) await visit(phone, name, () => look(name));
};

const submitPage = async (phone: Phone) => {
  const page = await phone.call('currentPage');
  const { url } = (page?.params ?? {}) as { url?: string };
  if (!url) throw new Error('There is no web page');
  const form = await (await fetch(url)).text();
  const inputs = form.matchAll(/name="(\w+)" value="([^"]*)"/g);
  const values = Array.from(inputs, ([, name = '', value = '']) => [name, value]);
  const reply = await fetch(new URL(url).origin + new URL(url).pathname, {
    method: 'POST',
    body: new URLSearchParams(values),
  });
  if (!reply.ok) throw new Error(await reply.text());
};

type Step = (phone: Phone, rest: string, faults: Pick<Faults, 'add'>) => Promise<unknown>;

/** Steps that the command line offers, with an argument as in "fill:Amount=0.01". */
const steps: Record<string, Step> = {
  signIn: (phone) => signIn(phone),
  /** Prints the texts of the page. */
  texts: async (phone) => console.log(await readPage(phone)),
  /** Prints the tree of views with their texts. */
  outline: async (phone) => console.log(outlineOf((await phone.readScreen()).page).join('\n')),
  /** Prints texts without room, and views that leave the screen or are covered by the navigation bar. */
  misplaced: async (phone) => console.log((await findMisplaced(phone)).join('\n')),
  /** Prints the buttons that the keyboard covers, for all pages whose names match. */
  keyboard: (phone, pattern) =>
    visitMatching(phone, pattern, async (name) => {
      for (const button of await hiddenByKeyboard(phone)) console.log(`${name}: ${button}`);
    }),
  /** Prints the warnings and errors in the app's log. */
  log: async (phone) => console.log((await phone.call('loggedErrors')).join('\n')),
  /** Prints the texts of all pages, or of those whose names match: "pages:^Card". */
  pages: (phone, pattern) =>
    visitMatching(phone, pattern, async (name) =>
      console.log(`${name}: ${(await readPage(phone)).slice(0, 300)}`),
    ),
  /** Runs all checks of `tours/tryPage` on the pages whose names match. */
  use: async (phone, pattern, faults) => {
    const done = { pressed: new Map<string, number>(), rejected: new Set<string>() };
    for (const name of pageVariants(phone.sandbox.exchange(), await phone.call('pageNames')))
      if (new RegExp(pattern).test(name)) await tryPage(phone, [name], done, faults);
  },
  /** Opens a page: "open:Deposit", or "open:CreateBotDetails botType=grid_v5". */
  open: async (phone, page) => {
    await openPage(phone, page);
    await phone.settle();
  },
  fill: (phone, rest) => {
    const [label = '', text = ''] = rest.split('=');
    return fill(phone, label, text);
  },
  wait: (phone, ms) => phone.advance(Number(ms)),
  /** Uses a switch of the sandbox: `switch:price={"coin":"BTC","factor":1.1}`. */
  switch: async ({ sandbox }, rest) => {
    const [name = ''] = rest.split('=', 1);
    const reply = await sandbox.simulate(name, JSON.parse(rest.slice(name.length + 1)));
    if (!reply.ok) throw new Error(await reply.text());
  },
  /** Submits the form of the web page in front, with the values that it suggests. */
  submitPage,
  /** "answers:missing" changes how the sandbox responds. */
  answers: changeAnswers,
  /** Runs code in the engine. `appInside` has the app's navigation, log and query client. */
  js: async (phone, code) => console.log(await phone.call('run', code)),
};

const ignoreFaults: Pick<Faults, 'add'> = { add: () => undefined };

/** Runs a step of the table, follows the path of a reported fault, or else presses the button of this name. */
export const runStep = async (phone: Phone, step: string, faults = ignoreFaults) => {
  const [name = '', ...rest] = step.split(':');
  // The name in fault reports.
  phone.page = step;
  if (isButtonPath(step)) await repeatPath(phone, parseButtonPath(step), faults);
  else await (steps[name]?.(phone, rest.join(':'), faults) ?? press(phone, step));
};
