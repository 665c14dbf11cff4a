import { defineRecord, type Field } from '@/network/answer/fields';

// Records of the earn services have many fields that only some of them need. What wasn't told isn't there.

/** A field that its record can be without. A figure or a time that can't be read counts as missing. */
export const maybe = <Value>({ from, read }: Field<Value>): Field<Value | undefined> => ({
  from,
  read: (value) => {
    if (value === undefined || value === null || value === '') return undefined;
    const known = read(value);
    return String(known) === 'NaN' ? undefined : known;
  },
});

type Told<Row> = { [Name in keyof Row as undefined extends Row[Name] ? never : Name]: Row[Name] } & {
  [Name in keyof Row as undefined extends Row[Name] ? Name : never]?: Row[Name];
};

/** Like `defineRecord`, but a record lacks what wasn't told: laid over another one, it hides nothing of that. */
export const defineTold = <Shape extends Record<string, Field<unknown>>>(shape: Shape) => {
  const read = defineRecord(shape);
  return (answer: unknown) =>
    Object.fromEntries(Object.entries(read(answer)).filter(([, value]) => value !== undefined)) as Told<
      ReturnType<typeof read>
    >;
};
