/** Creates an enum whose values equal their names: `named('BTC', 'ETH').BTC` is "BTC". */
export const named = <const Names extends readonly string[]>(...names: Names) =>
  Object.fromEntries(names.map((name) => [name, name])) as { [Name in Names[number]]: Name };
