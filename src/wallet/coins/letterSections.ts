import type { TravelRuleExchange } from '@/wallet/travelRule/travelRule';
import type { ChainCoin } from './chainCoin';

export interface LetterSection<Row> {
  /** "#", or "A" to "Z". */
  letter: string;
  data: Row[];
}
type Sections<Row> = [sections: LetterSection<Row>[], letters: string[]];
type TextField<Row> = { [Field in keyof Row]: Row[Field] extends string ? Field : never }[keyof Row];

const letterOf = (text: unknown): string => {
  const [first = ''] = String(text).toUpperCase();
  return /[A-Z]/.test(first) ? first : '#';
};

/**
 * Groups rows by the first letter of `field`, and keeps their order. The first group, "#", has pinned rows and rows without a
 * letter. A group is empty if all its rows are pinned.
 */
const groupByLetter =
  <Row extends object>(pinnedNames: readonly string[], nameOf: (row: Row) => string) =>
  (rows: readonly Row[], field: TextField<Row>): Sections<Row> => {
    const byLetter = new Map<string, Row[]>([['#', []]]);
    for (const row of rows) {
      const letter = letterOf(row[field]);
      const letterRows = byLetter.get(letter) ?? [];
      byLetter.set(letter, letterRows);
      if (!pinnedNames.includes(nameOf(row))) letterRows.push(row);
    }
    const pinned = pinnedNames.flatMap((name) => rows.find((row) => nameOf(row) === name) ?? []);
    const letters = [...byLetter.keys()].toSorted();
    const sections = letters.map((letter) => {
      const data = byLetter.get(letter) ?? [];
      return { letter, data: letter === '#' ? [...pinned, ...data] : data };
    });
    return [sections, letters];
  };

/** Pins the most common coins. */
export const dataLetterSort = groupByLetter<ChainCoin>(
  ['USDT', 'BTC', 'ETH'],
  ({ display_name }) => display_name,
);

/** Without pinned coins, for lists that show the common coins separately. */
export const plainLetterSort = groupByLetter<ChainCoin>([], ({ display_name }) => display_name);

/** Pins the entry for exchanges that aren't listed. Pinned names of exchanges must be in lower case. */
export const exchangeLetterSort = groupByLetter<TravelRuleExchange>(['other'], ({ vasp_name }) =>
  vasp_name.toLowerCase(),
);
