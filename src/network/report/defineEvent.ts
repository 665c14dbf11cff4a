import { report } from './analytics';

type Value = string | number | boolean | undefined;

/** Returns a function that reports an event. It takes the values of the parameters in order. */
export const defineEvent =
  <Names extends readonly string[]>(event: string, ...names: Names) =>
  (...values: { [Index in keyof Names]: Value }) =>
    report(event, Object.fromEntries(names.map((name, index) => [name, values[index]])));
