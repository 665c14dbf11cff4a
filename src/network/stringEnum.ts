/** Creates an enum whose values equal their names: `stringEnum('BTC', 'ETH').BTC` is "BTC". */
export const stringEnum = <const Names extends readonly string[]>(...names: Names) =>
  Object.fromEntries(names.map((name) => [name, name])) as { [Name in Names[number]]: Name };
