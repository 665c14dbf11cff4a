import type { PlainMessageId } from '@/base/texts/translate';
import { isRecord } from '@/network/values';

export interface Refusal {
  text: PlainMessageId;
  /** Tells it together with the way on, where its user can do something about it. */
  tellWay?: (message: string) => void;
}
type Refusals = Readonly<Record<string, Refusal>>;

// The table of all refusals, `change/refusals`, comes with the first of them: no first page needs it.

let load: (() => Promise<Refusals>) | undefined;
let table: Refusals | undefined;

/** Called once, at the start of the app. */
export const lendRefusals = (source: () => Promise<Refusals>) => {
  load = source;
};

/** The table where it has yet to come; nothing once it is there. */
export const bringRefusals = (): Promise<void> | undefined =>
  table || !load
    ? undefined
    : load().then((refusals) => {
        table = refusals;
      });

export const refusalOf = (error: unknown): Refusal | undefined => {
  const code = isRecord(error) ? String(error.code) : '';
  return table && Object.hasOwn(table, code) ? table[code] : undefined;
};
