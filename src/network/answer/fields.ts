import { fromUtcDay } from '@/network/date/days';
import { malformedReplyError } from '@/network/request/reply';
import { parseStored } from '@/network/store/json';
import { isRecord } from '@/network/values';

// How all answers and pushes are read, once, before anybody uses them. Servers write one thing in many ways: a number as a
// text, an id as a number, a time in seconds. Behind this border nobody asks again.
//
//     const readLoan = defineRecord({
//       id: id('loan_id'),
//       coin: text(),
//       owed: figure('debt'),
//       since: time('created_at'),
//       state: word(LoanState, 'status'),
//       parts: list(readPart),
//     });
//
// What a server leaves out stays unknown. An unknown figure or time is no number: it reads "--", and so does all that is
// reckoned from it.

/** What a server sent: nothing in it is certain. */
export type Data = Record<string, unknown>;

/** What is no record tells nothing. */
export const dataOf = (value: unknown): Data => (isRecord(value) && !Array.isArray(value) ? value : {});
/** The same of a record that may travel as a text. */
export const writtenDataOf = (value: unknown): Data =>
  dataOf(typeof value === 'string' ? parseStored<unknown>(value) : value);

const isGiven = (value: unknown) =>
  (typeof value === 'string' && value.trim() !== '') || typeof value === 'number';

/** Tiny and huge numbers come with an exponent, which neither a field nor a server takes. */
const withoutExponent = (told: string): string => {
  const [, sign = '', whole = '', decimals = '', exponent] =
    /^(-?)(\d)(?:\.(\d+))?e([+-]\d+)$/i.exec(told) ?? [];
  if (exponent === undefined) return told;
  const digits = whole + decimals;
  const places = decimals.length - Number(exponent);
  if (places <= 0) return sign + digits + '0'.repeat(-places);
  const padded = digits.padStart(places + 1, '0');
  return `${sign}${padded.slice(0, -places)}.${padded.slice(-places)}`;
};

// One value each.

/** Money, a price, a count: whatever is shown or reckoned with. */
export const toNumberOrNaN = (value: unknown): number => {
  const number = isGiven(value) ? Number(value) : Number.NaN;
  return Number.isFinite(number) ? number : Number.NaN;
};
/** The same with all its decimals, "NaN" where it is unknown. */
export const toDecimalText = (value: unknown): string =>
  Number.isNaN(toNumberOrNaN(value)) ? 'NaN' : withoutExponent(String(value));
/** Only where a missing figure truly means 0. */
export const numberOf = (value: unknown): number => {
  const number = toNumberOrNaN(value);
  return Number.isNaN(number) ? 0 : number;
};
/** Whether something is reckoned with, or named, that nobody knows. Amounts travel as texts. */
export const containsUnknown = (value: unknown): boolean =>
  typeof value === 'object' && value !== null
    ? Object.values(value).some(containsUnknown)
    : ['NaN', 'Infinity', '-Infinity'].includes(String(value));
/** What can be left out without harm: a limit, or how many decimals a coin has. */
export const countOf = (value: unknown): number | undefined => {
  const number = toNumberOrNaN(value);
  return Number.isNaN(number) ? undefined : number;
};

export const textOf = (value: unknown): string | undefined => {
  if (typeof value === 'number') return withoutExponent(String(value));
  return isGiven(value) ? String(value) : undefined;
};
/** What names something, whether it came as a number or as a text. */
export const idOf = (value: unknown): string | undefined => textOf(value);

export const flagOf = (value: unknown): boolean =>
  value === true || value === 1 || value === '1' || (typeof value === 'string' && /^true$/i.test(value));

/** Phones read few of these by themselves. */
const dateText =
  /^(?<date>\d{4}-\d\d-\d\d)(?:[T ](?<clock>\d\d:\d\d(?::\d\d(?:\.\d+)?)?) ?(?:Z|UTC|(?<zone>[+-]\d\d:?\d\d))?)?$/i;

/** Milliseconds, from seconds, milliseconds or a date's text, which means UTC where it names no zone. 0 is no time. */
export const timeOf = (value: unknown): number => {
  const number = toNumberOrNaN(value);
  if (!Number.isNaN(number)) return number > 0 ? number * (number < 1e11 ? 1000 : 1) : Number.NaN;
  const { date, clock = '00:00:00', zone } = dateText.exec(String(value).trim())?.groups ?? {};
  if (!date) return Number.NaN;
  const [year = 0, month = 0, day = 0] = date.split('-').map(Number);
  const [hours = 0, minutes = 0, seconds = 0] = clock.split(':').map(Number);
  const shift = zone ? Number(`${zone[0]}1`) * (Number(zone.slice(1, 3)) * 60 + Number(zone.slice(-2))) : 0;
  return Date.UTC(year, month - 1, day, hours, minutes - shift) + Math.floor(seconds * 1000);
};

type Words<Word> = readonly Word[] | Record<string, Word>;
const findWord = <Word extends string | number>(words: Words<Word>, value: unknown): Word | undefined => {
  if (!isGiven(value)) return undefined;
  const told = String(value);
  const known = Object.values(words);
  return (
    known.find((word) => String(word) === told) ??
    known.find((word) => String(word).toLowerCase() === told.toLowerCase())
  );
};
/** One of several words. A new one is "unknown": neither done nor still waiting. */
export const toEnumValue = <const Word extends string | number>(
  words: Words<Word>,
  value: unknown,
): Word | 'unknown' => findWord(words, value) ?? 'unknown';

/** What the next page of a list is asked with; nothing behind its last one, which servers tell in many ways. */
export const cursorOf = (value: unknown): string | undefined => {
  const cursor = textOf(value);
  return cursor === '0' ? undefined : cursor;
};

export const recordsOf = (value: unknown): Data[] =>
  Array.isArray(value) ? value.filter((item) => isRecord(item) && !Array.isArray(item)) : [];

// The same as fields of a record.

/** How a field of a record is read, and from which field of the server's; the same name in snake case when left out. */
export interface Field<Value> {
  from?: string;
  read: (value: unknown) => Value;
}
type Shape = Record<string, Field<unknown>>;
type RecordOf<Fields extends Shape> = { [Name in keyof Fields]: ReturnType<Fields[Name]['read']> };

export const figure = (from?: string): Field<number> => ({ from, read: toNumberOrNaN });
export const figureText = (from?: string): Field<string> => ({ from, read: toDecimalText });
export const amount = (from?: string): Field<number> => ({ from, read: numberOf });
/** What has been put in, taken out or paid so far. An empty field says that it was none; without it, nobody knows. */
export const soFar = (from?: string): Field<number> => ({
  from,
  read: (value) => (value === null || value === '' ? 0 : toNumberOrNaN(value)),
});
/** Nothing when it is missing or 0. */
export const optionalAmount = (from?: string): Field<number | undefined> => ({
  from,
  read: (value) => numberOf(value) || undefined,
});
export const count = (from?: string): Field<number | undefined> => ({ from, read: countOf });
export const text = (from?: string): Field<string | undefined> => ({ from, read: textOf });
/** A text that means something where it is left out. */
export const textOr = (otherwise: string, from?: string): Field<string> => ({
  from,
  read: (value) => textOf(value) ?? otherwise,
});
/** An id that its record can't be without: empty where it is missing. */
export const id = (from?: string): Field<string> => textOr('', from);
export const flag = (from?: string): Field<boolean> => ({ from, read: flagOf });
export const time = (from?: string): Field<number> => ({ from, read: timeOf });
/** A day that the server counts in UTC has a date, not a time: it is the midnight of that date in the phone's calendar. */
export const utcDay = (from?: string): Field<number> => ({
  from,
  read: (value) => fromUtcDay(timeOf(value)),
});
export const cursor = (from?: string): Field<string | undefined> => ({ from, read: cursorOf });
export const word = <const Word extends string | number>(
  words: Words<Word>,
  from?: string,
): Field<Word | 'unknown'> => ({ from, read: (value) => toEnumValue(words, value) });
/** The same where a word that is new to the app means as little as a missing one: both are left out. */
export const knownWord = <const Word extends string | number>(
  words: Words<Word>,
  from?: string,
): Field<Word | undefined> => ({ from, read: (value) => findWord(words, value) });
/** The same where any other word means one of them. */
export const oneOf = <const Word extends string | number>(
  words: Words<Word>,
  otherwise: NoInfer<Word>,
  from?: string,
): Field<Word> => ({ from, read: (value) => findWord(words, value) ?? otherwise });
/** A record within a record; everything in it is unknown when it is missing. */
export const part = <Value>(convert: (data: Data) => Value, from?: string): Field<Value> => ({
  from,
  read: (value) => convert(dataOf(value)),
});
export const optionalPart = <Value>(
  convert: (data: Data) => Value,
  from?: string,
): Field<Value | undefined> => ({
  from,
  read: (value) => (isRecord(value) && !Array.isArray(value) ? convert(value) : undefined),
});
export const list = <Value>(convert: (data: Data) => Value, from?: string): Field<Value[]> => ({
  from,
  read: (value) => recordsOf(value).map(convert),
});
export const textList = (from?: string): Field<string[]> => ({
  from,
  read: (value) => (Array.isArray(value) ? value.flatMap((item) => textOf(item) ?? []) : []),
});
/** A field of another kind that its record can be without: nothing where it is missing, or can't be read. */
export const optional = <Value>({ from, read }: Field<Value>): Field<Value | undefined> => ({
  from,
  read: (value) => {
    if (value === undefined || value === null || value === '') return undefined;
    const known = read(value);
    return String(known) === 'NaN' ? undefined : known;
  },
});
/** A value that the app doesn't read here: it only goes back to the servers, or has a reader of its own. */
export const asTold: Field<unknown> = { read: (value) => value };
/** A field that no server sends: it is worked out from the others once there is a price. */
export const result: Field<number> = { read: () => 0 };

const each = <Name extends string, Value>(names: Name[], field: Field<Value>) =>
  Object.fromEntries(names.map((name) => [name, field])) as Record<Name, Field<Value>>;
export const amounts = <Name extends string>(...names: Name[]) => each(names, amount());
/** The least or the most that something may be, as a text: 0 is no bound, as is none. */
export const bound = (from?: string): Field<string | undefined> => ({
  from,
  read: (value) => (numberOf(value) > 0 ? toDecimalText(value) : undefined),
});
/** The most that can be taken out of something. What lacks money itself is told with a figure below 0. */
export const maxWithdrawable: Field<string | undefined> = {
  read: (value) => {
    const told = textOf(value);
    return told?.startsWith('-') ? '0' : told;
  },
};
export const figures = <Name extends string>(...names: Name[]) => each(names, figure());
export const texts = <Name extends string>(...names: Name[]) => each(names, text());
export const flags = <Name extends string>(...names: Name[]) => each(names, flag());
export const results = <Name extends string>(...names: Name[]) => each(names, result);

const wireName = (name: string) => name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`);

/** Makes the reader of a record from its fields. */
export const defineRecord = <Fields extends Shape>(shape: Fields) => {
  const fields = Object.entries(shape).map(
    ([name, { from = wireName(name), read }]) => [name, from, read] as const,
  );
  return (answer: unknown) => {
    const data = dataOf(answer);
    return Object.fromEntries(
      fields.map(([name, from, read]) => [name, read(data[from])]),
    ) as RecordOf<Fields>;
  };
};

type Partly<Row> = { [Name in keyof Row as undefined extends Row[Name] ? never : Name]: Row[Name] } & {
  [Name in keyof Row as undefined extends Row[Name] ? Name : never]?: Row[Name];
};

/** Like `defineRecord`, but a record lacks what it doesn't know: laid over another one, it hides nothing of that. */
export const definePartialRecord = <Fields extends Shape>(shape: Fields) => {
  const read = defineRecord(shape);
  return (answer: unknown) =>
    Object.fromEntries(Object.entries(read(answer)).filter(([, value]) => value !== undefined)) as Partly<
      ReturnType<typeof read>
    >;
};

/**
 * The records of an answer that is a list, or holds one by a name. An answer without it is none: "nothing guards this position"
 * is said only after a server has said so. Some write an empty list as null.
 */
export const requireList = (answer: unknown, name?: string): Data[] => {
  const told = name === undefined || Array.isArray(answer) ? answer : dataOf(answer)[name];
  if (told !== null && !Array.isArray(told)) throw malformedReplyError(undefined);
  return recordsOf(told);
};
