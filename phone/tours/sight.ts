import { buttonsOf, fieldsOf, isBlank, isLoading, textsOf, topLayerOf } from '../page';
import type { Phone } from '../phone';
import { loadTextTemplates } from '../words';

/** Replaces numbers and coins, which change over time. */
const replaceData = (name: string) =>
  name
    // Invisible characters, such as those that set the text direction.
    .replaceAll(/\p{Cf}/gu, '')
    .replaceAll(/[+−–-]?\d[\d.,:%/+−–-]*/g, '#')
    .replaceAll(/\b[A-Z]{3,6}\b/g, '¤')
    .replaceAll(/\s+/g, ' ')
    .trim()
    .slice(0, 80);

const wordings = loadTextTemplates();

/** Reads the visible part of the app: the page, or the sheet on it. */
export const describeScreen = async (phone: Phone) => {
  const [page, route] = await Promise.all([phone.call('tree'), phone.call('currentPage')]);
  const wordingOf = await wordings;
  const front = topLayerOf(page);
  const buttons = buttonsOf(front).map(({ view, name, texts }) => ({
    view,
    name: replaceData(name),
    /** The app's text for the button, without data. Empty if the button shows only data. */
    wording: texts.flatMap((text) => wordingOf(text) ?? []).join(' '),
  }));
  return {
    route,
    isSheet: front !== page,
    isBlank: isBlank(front),
    isLoading: isLoading(front),
    texts: textsOf(front),
    fields: fieldsOf(front),
    buttons,
    /** Identifies the state of a page by its buttons. "Try again" is ignored, as parts of a page can fail later. */
    look: `${route?.key}: ${[...new Set(buttons.map(({ wording }) => wording))].filter((wording) => wording !== 'Try again').join()}`,
  };
};
export type ScreenDescription = Awaited<ReturnType<typeof describeScreen>>;

/** Waits until nothing is loading, for at most ten attempts, and reads the visible part of the app. */
export const describeSettledScreen = async (phone: Phone) => {
  let screen: ScreenDescription;
  let attempts = 0;
  do {
    await phone.settle();
    screen = await describeScreen(phone);
  } while (screen.isLoading && ++attempts < 10);
  return screen;
};
