import { buttonsOf, fieldsOf, frontOf, isBlank, isLoading, textsOf } from '../page';
import type { Phone } from '../phone';
import { readWordings } from '../words';

/** Figures and coins change from one day to the next: they are no part of a name. */
const steady = (name: string) =>
  name
    .replaceAll(/\p{Cf}/gu, '')
    .replaceAll(/[+−–-]?\d[\d.,:%/+−–-]*/g, '#')
    .replaceAll(/\b[A-Z]{3,6}\b/g, '¤')
    .replaceAll(/\s+/g, ' ')
    .trim()
    .slice(0, 80);

const wordings = readWordings();

/** What people see in front of them, be it the page or a sheet on it, and what they can do there. */
export const lookAt = async (phone: Phone) => {
  const [page, route] = await Promise.all([phone.ask('tree'), phone.ask('pageInFront')]);
  const wordingOf = await wordings;
  const front = frontOf(page);
  const buttons = buttonsOf(front).map(({ view, name, texts }) => ({
    view,
    name: steady(name),
    /** The same for all that the app words alike; nothing where it only shows what servers have told. */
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
    /**
     * The same in what looks the same. A part that fails later on, such as a chart without a web view, makes no other place of
     * it.
     */
    look: `${route?.key}: ${[...new Set(buttons.map(({ wording }) => wording))].filter((wording) => wording !== 'Try again').join()}`,
  };
};
export type Sight = Awaited<ReturnType<typeof lookAt>>;

/** What people see once it has come. */
export const waitAndSee = async (phone: Phone) => {
  let sight: Sight;
  let tries = 0;
  do {
    await phone.settle();
    sight = await lookAt(phone);
  } while (sight.isLoading && ++tries < 10);
  return sight;
};
