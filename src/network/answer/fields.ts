import { fromUtcDay } from '@/network/date/days';
import { malformedReplyError } from '@/network/request/reply';
import { parseStored } from '@/network/store/json';
import { isRecord } from '@/network/values';

// Parses responses and pushes once, where they enter the app. Servers send the same value in different formats: numbers as texts,
// ids as numbers, times in seconds. Code behind these functions never has to check again.
//
//     const readLoan = defineRecord({
//       id: id('loan_id'),
//       coin: text(),
//       owed: numberOrNaN('debt'),
//       since: time('created_at'),
//       state: enumValue(LoanState, 'status'),
//       parts: list(readPart),
//     });
//
// Missing numbers and times are NaN. They read "--", and so does everything that is calculated from them.

/** An unparsed record of a server. */
export type Data = Record<string, unknown>;

/** Returns the value if it is a record, otherwise an empty one. */
export const toRecordOrEmpty = (value: unknown): Data =>
  isRecord(value) && !Array.isArray(value) ? value : {};
/** Same as `toRecordOrEmpty`, but also accepts a record as JSON text. */
export const parseJsonRecord = (value: unknown): Data =>
  toRecordOrEmpty(typeof value === 'string' ? parseStored<unknown>(value) : value);

const isTextOrNumber = (value: unknown) =>
  (typeof value === 'string' && value.trim() !== '') || typeof value === 'number';

/**
 * Writes "1.5e-7" as "0.00000015". Servers and the app's input fields don't accept exponents, which JavaScript uses for very small
 * and large numbers.
 */
const withoutExponent = (received: string): string => {
  const [, sign = '', whole = '', decimals = '', exponent] =
    /^(-?)(\d)(?:\.(\d+))?e([+-]\d+)$/i.exec(received) ?? [];
  if (exponent === undefined) return received;
  const digits = whole + decimals;
  const places = decimals.length - Number(exponent);
  if (places <= 0) return sign + digits + '0'.repeat(-places);
  const padded = digits.padStart(places + 1, '0');
  return `${sign}${padded.slice(0, -places)}.${padded.slice(-places)}`;
};

// Converters of single values

/** For amounts, prices and counts that are shown or used in calculations. NaN if missing. */
export const toNumberOrNaN = (value: unknown): number => {
  const number = isTextOrNumber(value) ? Number(value) : Number.NaN;
  return Number.isFinite(number) ? number : Number.NaN;
};
/** Same as `toNumberOrNaN`, but as a text with all decimals. "NaN" if missing. */
export const toDecimalText = (value: unknown): string =>
  Number.isNaN(toNumberOrNaN(value)) ? 'NaN' : withoutExponent(String(value));
/** Only for values that are really 0 if they are missing. */
export const toNumberOrZero = (value: unknown): number => {
  const number = toNumberOrNaN(value);
  return Number.isNaN(number) ? 0 : number;
};
/** Whether a request contains NaN or infinite numbers, also as texts or in nested values. */
export const containsUnknown = (value: unknown): boolean =>
  typeof value === 'object' && value !== null
    ? Object.values(value).some(containsUnknown)
    : ['NaN', 'Infinity', '-Infinity'].includes(String(value));
/** For optional values, such as limits. */
export const toOptionalNumber = (value: unknown): number | undefined => {
  const number = toNumberOrNaN(value);
  return Number.isNaN(number) ? undefined : number;
};

export const toOptionalText = (value: unknown): string | undefined => {
  if (typeof value === 'number') return withoutExponent(String(value));
  return isTextOrNumber(value) ? String(value) : undefined;
};
/** Ids can be numbers or texts. */
export const toOptionalId = (value: unknown): string | undefined => toOptionalText(value);

export const toBoolean = (value: unknown): boolean =>
  value === true || value === 1 || value === '1' || (typeof value === 'string' && /^true$/i.test(value));

/** JavaScript engines of phones parse only few of these formats. */
const dateText =
  /^(?<date>\d{4}-\d\d-\d\d)(?:[T ](?<clock>\d\d:\d\d(?::\d\d(?:\.\d+)?)?) ?(?:Z|UTC|(?<zone>[+-]\d\d:?\d\d))?)?$/i;

/** Minutes ahead of UTC: "+05:30" is 330. */
const minutesOfZone = (zone: string): number => {
  const minutes = Number(zone.slice(1, 3)) * 60 + Number(zone.slice(-2));
  return zone.startsWith('-') ? -minutes : minutes;
};

/** Lower numbers are seconds, higher ones milliseconds. */
const minMilliseconds = 1e11;

/**
 * Milliseconds. Accepts seconds, milliseconds and date texts, which are UTC unless they name a time zone. NaN if missing or 0.
 */
export const toTimestamp = (value: unknown): number => {
  const number = toNumberOrNaN(value);
  if (number <= 0) return Number.NaN;
  if (number > 0) return number < minMilliseconds ? number * 1000 : number;
  // `number` is NaN: the value is a date text, or missing.
  const { date, clock = '00:00:00', zone } = dateText.exec(String(value).trim())?.groups ?? {};
  if (!date) return Number.NaN;
  const [year = 0, month = 0, day = 0] = date.split('-').map(Number);
  const [hours = 0, minutes = 0, seconds = 0] = clock.split(':').map(Number);
  const zoneMinutes = zone ? minutesOfZone(zone) : 0;
  return Date.UTC(year, month - 1, day, hours, minutes - zoneMinutes) + Math.round(seconds * 1000);
};

type EnumValues<Word> = readonly Word[] | Record<string, Word>;
const findValue = <Word extends string | number>(
  words: EnumValues<Word>,
  value: unknown,
): Word | undefined => {
  if (!isTextOrNumber(value)) return undefined;
  const received = String(value);
  const known = Object.values(words);
  return (
    known.find((word) => String(word) === received) ??
    known.find((word) => String(word).toLowerCase() === received.toLowerCase())
  );
};
/** Returns one of the expected values, or "unknown" for values that were added to the servers later. */
export const toEnumValue = <const Word extends string | number>(
  words: EnumValues<Word>,
  value: unknown,
): Word | 'unknown' => findValue(words, value) ?? 'unknown';

/** Cursor of the next page. Undefined at the end of a list, which servers express in several ways. */
export const toPageCursor = (value: unknown): string | undefined => {
  const cursor = toOptionalText(value);
  return cursor === '0' ? undefined : cursor;
};

export const toRecordList = (value: unknown): Data[] =>
  Array.isArray(value) ? value.filter((item) => isRecord(item) && !Array.isArray(item)) : [];

// Fields of records

/** How a field is parsed. `from` is its name in the response; by default the same name in snake case. */
export interface Field<Value> {
  from?: string;
  read: (value: unknown) => Value;
}
type Shape = Record<string, Field<unknown>>;
type RecordOf<Fields extends Shape> = { [Name in keyof Fields]: ReturnType<Fields[Name]['read']> };

/** A number; NaN if missing. */
export const numberOrNaN = (from?: string): Field<number> => ({ from, read: toNumberOrNaN });
/** A number as text, with all decimals; "NaN" if missing. */
export const decimalTextField = (from?: string): Field<string> => ({ from, read: toDecimalText });
/** A number; 0 if missing. */
export const numberOrZero = (from?: string): Field<number> => ({ from, read: toNumberOrZero });
/** Total since the start. An empty field means 0, a missing one NaN. */
export const totalSinceStart = (from?: string): Field<number> => ({
  from,
  read: (value) => (value === null || value === '' ? 0 : toNumberOrNaN(value)),
});
/** Undefined if missing or 0. */
export const optionalAmount = (from?: string): Field<number | undefined> => ({
  from,
  read: (value) => toNumberOrZero(value) || undefined,
});
/** A number; undefined if missing. */
export const numberOrUndefined = (from?: string): Field<number | undefined> => ({
  from,
  read: toOptionalNumber,
});
/** A text; undefined if missing or empty. */
export const text = (from?: string): Field<string | undefined> => ({ from, read: toOptionalText });
/** A text with a default value. */
export const textWithDefault = (otherwise: string, from?: string): Field<string> => ({
  from,
  read: (value) => toOptionalText(value) ?? otherwise,
});
/** An id that every record has. Empty if missing. */
export const id = (from?: string): Field<string> => textWithDefault('', from);
/** True or false; false if missing. */
export const flag = (from?: string): Field<boolean> => ({ from, read: toBoolean });
/** Milliseconds; NaN if missing. Accepts the formats of `toTimestamp`. */
export const time = (from?: string): Field<number> => ({ from, read: toTimestamp });
/** A day that the server counts in UTC. Returns midnight of the same date in the device's time zone. */
export const utcDay = (from?: string): Field<number> => ({
  from,
  read: (value) => fromUtcDay(toTimestamp(value)),
});
export const cursor = (from?: string): Field<string | undefined> => ({ from, read: toPageCursor });
/** One of the expected values, or "unknown". */
export const enumValue = <const Word extends string | number>(
  words: EnumValues<Word>,
  from?: string,
): Field<Word | 'unknown'> => ({ from, read: (value) => toEnumValue(words, value) });
/** Same as `enumValue`, but undefined for missing and unknown values. */
export const knownEnumValue = <const Word extends string | number>(
  words: EnumValues<Word>,
  from?: string,
): Field<Word | undefined> => ({ from, read: (value) => findValue(words, value) });
/** Same as `enumValue`, but with a default for missing and unknown values. */
export const enumWithDefault = <const Word extends string | number>(
  words: EnumValues<Word>,
  otherwise: NoInfer<Word>,
  from?: string,
): Field<Word> => ({ from, read: (value) => findValue(words, value) ?? otherwise });
/** A nested record. A missing one is parsed like an empty one, so that each of its fields has the value for missing data. */
export const nested = <Value>(convert: (data: Data) => Value, from?: string): Field<Value> => ({
  from,
  read: (value) => convert(toRecordOrEmpty(value)),
});
export const optionalNested = <Value>(
  convert: (data: Data) => Value,
  from?: string,
): Field<Value | undefined> => ({
  from,
  read: (value) => (isRecord(value) && !Array.isArray(value) ? convert(value) : undefined),
});
/** Records of a list; empty if it is missing. Where a missing list must be an error, call `requireList`. */
export const list = <Value>(convert: (data: Data) => Value, from?: string): Field<Value[]> => ({
  from,
  read: (value) => toRecordList(value).map(convert),
});
export const textList = (from?: string): Field<string[]> => ({
  from,
  read: (value) => (Array.isArray(value) ? value.flatMap((item) => toOptionalText(item) ?? []) : []),
});
/** Makes any other field optional: undefined if missing or invalid. */
export const optional = <Value>({ from, read }: Field<Value>): Field<Value | undefined> => ({
  from,
  read: (value) => {
    if (value === undefined || value === null || value === '') return undefined;
    const known = read(value);
    // Also excludes the text "NaN" of `decimalTextField`.
    return String(known) === 'NaN' ? undefined : known;
  },
});
/** A value that isn't parsed here: it is only sent back to the servers, or parsed elsewhere. */
export const rawValue: Field<unknown> = { read: (value) => value };
/** A field that the app calculates later from the others and the current price. */
export const calculatedLater: Field<number> = { read: () => 0 };

const mapNames = <Name extends string, Value>(names: Name[], field: Field<Value>) =>
  Object.fromEntries(names.map((name) => [name, field])) as Record<Name, Field<Value>>;
/** Several numbers, which are 0 if missing. For others see `numbersOrNaN`. */
export const numbersOrZero = <Name extends string>(...names: Name[]) => mapNames(names, numberOrZero());
/** A minimum or maximum as text. Undefined if missing or 0, which means no limit. */
export const optionalLimit = (from?: string): Field<string | undefined> => ({
  from,
  read: (value) => (toNumberOrZero(value) > 0 ? toDecimalText(value) : undefined),
});
/** Maximum amount that can be withdrawn, as text. Servers send negative values for debts. */
export const maxWithdrawable: Field<string | undefined> = {
  read: (value) => {
    const received = toOptionalText(value);
    return received?.startsWith('-') ? '0' : received;
  },
};
/** Several numbers, which are NaN if missing. */
export const numbersOrNaN = <Name extends string>(...names: Name[]) => mapNames(names, numberOrNaN());
export const texts = <Name extends string>(...names: Name[]) => mapNames(names, text());
export const booleanFields = <Name extends string>(...names: Name[]) => mapNames(names, flag());
export const calculatedLaterFields = <Name extends string>(...names: Name[]) =>
  mapNames(names, calculatedLater);

const toSnakeCase = (name: string) => name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`);

/** Creates the parser of a record. */
export const defineRecord = <Fields extends Shape>(shape: Fields) => {
  const fields = Object.entries(shape).map(
    ([name, { from = toSnakeCase(name), read }]) => [name, from, read] as const,
  );
  return (answer: unknown) => {
    const data = toRecordOrEmpty(answer);
    return Object.fromEntries(
      fields.map(([name, from, read]) => [name, read(data[from])]),
    ) as RecordOf<Fields>;
  };
};

type OmitMissing<Row> = { [Name in keyof Row as undefined extends Row[Name] ? never : Name]: Row[Name] } & {
  [Name in keyof Row as undefined extends Row[Name] ? Name : never]?: Row[Name];
};

/**
 * Same as `defineRecord`, but omits undefined fields, so that the result can be merged into another record. Missing numbers and
 * times are only omitted if their field is `optional`: otherwise they are NaN.
 */
export const definePartialRecord = <Fields extends Shape>(shape: Fields) => {
  const read = defineRecord(shape);
  return (answer: unknown) =>
    Object.fromEntries(
      Object.entries(read(answer)).filter(([, value]) => value !== undefined),
    ) as OmitMissing<ReturnType<typeof read>>;
};

/**
 * Returns the records of a response that is a list, or contains one in the field `name`. Fails if it is missing: only an empty
 * list proves that there are no entries. Some servers send null for an empty list.
 */
export const requireList = (answer: unknown, name?: string): Data[] => {
  const received = name === undefined || Array.isArray(answer) ? answer : toRecordOrEmpty(answer)[name];
  // The error doesn't quote the response, as it may contain secrets.
  if (received !== null && !Array.isArray(received)) throw malformedReplyError(undefined);
  return toRecordList(received);
};
