import { isRecord } from '@/network/values';

/** What a server sent: nothing in it is certain. */
export type Data = Record<string, unknown>;

/** How a field of a record is read, and from which field of the server's; the same name in snake case when left out. */
export interface Field<Value> {
  from?: string;
  read: (value: unknown) => Value;
}
type Shape = Record<string, Field<unknown>>;
type RecordOf<Fields extends Shape> = { [Name in keyof Fields]: ReturnType<Fields[Name]['read']> };

export const numberOf = (value: unknown): number => {
  const number = Number(value ?? 0);
  return Number.isFinite(number) ? number : 0;
};
export const textOf = (value: unknown): string | undefined =>
  (typeof value === 'string' || typeof value === 'number') && value !== '' ? String(value) : undefined;
export const recordsOf = (value: unknown): Data[] => (Array.isArray(value) ? value.filter(isRecord) : []);

/**
 * Money that a record must tell. Where the server leaves it out it is no number, and so is every gain that is reckoned from
 * it: that reads "--", and never as 0 or as a loss.
 */
export const figureOf = (value: unknown): number => {
  const isGiven = value !== undefined && value !== null && value !== '';
  return isGiven && Number.isFinite(Number(value)) ? Number(value) : Number.NaN;
};
/** The same with all its decimals. */
export const figureTextOf = (value: unknown): string =>
  Number.isNaN(figureOf(value)) ? 'NaN' : String(value);
export const figure = (from?: string): Field<number> => ({ from, read: figureOf });
/** A setting, or what only some records have: 0 when it is missing. */
export const amount = (from?: string): Field<number> => ({ from, read: numberOf });
/** Nothing when it is missing or 0. */
export const optionalAmount = (from?: string): Field<number | undefined> => ({
  from,
  read: (value) => numberOf(value) || undefined,
});
export const text = (from?: string): Field<string | undefined> => ({ from, read: textOf });
export const flag = (from?: string): Field<boolean> => ({
  from,
  read: (value) => value === true || value === 1 || value === '1' || value === 'true',
});
export const oneOf = <const Name extends string>(
  names: Record<string, Name>,
  otherwise: NoInfer<Name>,
  from?: string,
): Field<Name> => ({
  from,
  read: (value) => Object.values(names).find((name) => name === value) ?? otherwise,
});
export const list = <Value>(convert: (data: Data) => Value, from?: string): Field<Value[]> => ({
  from,
  read: (value) => recordsOf(value).map(convert),
});
/** Worked out from the others once there is a price. */
export const result: Field<number> = { read: () => 0 };

const each = <Name extends string, Value>(names: Name[], field: Field<Value>) =>
  Object.fromEntries(names.map((name) => [name, field])) as Record<Name, Field<Value>>;
export const amounts = <Name extends string>(...names: Name[]) => each(names, amount());
export const figures = <Name extends string>(...names: Name[]) => each(names, figure());
export const texts = <Name extends string>(...names: Name[]) => each(names, text());
export const flags = <Name extends string>(...names: Name[]) => each(names, flag());
export const results = <Name extends string>(...names: Name[]) => each(names, result);

const wireName = (name: string) => name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`);

/** Makes the converter of a record from its fields. */
export const defineRecord = <Fields extends Shape>(shape: Fields) => {
  const fields = Object.entries(shape).map(
    ([name, { from = wireName(name), read }]) => [name, from, read] as const,
  );
  return (data: Data) =>
    Object.fromEntries(fields.map(([name, from, read]) => [name, read(data[from])])) as RecordOf<Fields>;
};
