import type { PlainMessageId } from '@/base/texts/translate';
import { codeOf } from '@/network/request/codeOf';
import { withTimeout } from '@/network/withTimeout';

/** What a user can do about a refusal. */
export type WayOn = 'verify' | 'topUp' | 'addEmail';

export interface Refusal {
  text: PlainMessageId;
  way?: WayOn;
}

/** Each tells a refusal together with the way on, which can depend on what was refused. */
export type Ways = Readonly<Record<WayOn, (message: string, error: unknown) => void>>;

interface Lent {
  refusals: Readonly<Record<string, Refusal>>;
  ways?: Ways;
}

// The table of all refusals, `change/refusals`, comes with the first of them: no first page needs it.

let load: (() => Promise<Lent>) | undefined;
let lent: Lent | undefined;

/** Called once, at the start of the app. */
export const lendRefusals = (source: () => Promise<Lent>) => {
  load = source;
  lent = undefined;
};

/** Milliseconds for which a refusal waits for our words. After that it is told in those of its service. */
const waitLimit = 3000;

/** Waits for the table where it has yet to come; nothing once it is there. */
export const loadRefusalTexts = (): Promise<void> | undefined =>
  lent || !load
    ? undefined
    : withTimeout(
        load().then((table) => {
          lent = table;
        }),
        waitLimit,
      ).catch(() => undefined);

export const refusalOf = (error: unknown): Refusal | undefined => {
  const code = codeOf(error);
  return lent && Object.hasOwn(lent.refusals, code) ? lent.refusals[code] : undefined;
};

/** Tells a refusal with what its user can do about it; nothing where they can do nothing. */
export const wayOnFrom = (error: unknown): ((message: string) => void) | undefined => {
  const way = refusalOf(error)?.way;
  const tell = way && lent?.ways?.[way];
  return tell && ((message) => tell(message, error));
};
