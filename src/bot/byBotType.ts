import type { BotType } from './kinds/kinds';
import type { BotOf, ExchangeOrder } from './read/ExchangeOrder';

/** Narrows the first parameter of a function to bots of the given type. */
type ForBot<Member, Type extends BotType> = Member extends (
  bot: ExchangeOrder,
  ...otherArgs: infer OtherArgs
) => infer Result
  ? (bot: BotOf<Type>, ...otherArgs: OtherArgs) => Result
  : Member;

/** The same as `Value`, but its functions only get bots of one type, or of several. */
export type ForKind<Value, Type extends BotType> = Value extends (...args: never) => unknown
  ? ForBot<Value, Type>
  : Value extends object
    ? { [Name in keyof Value]: ForBot<Value[Name], Type> }
    : Value;

/**
 * Returns a function that looks up a value by bot type. It returns undefined for manual orders and unknown types.
 *
 * A function in the table gets only bots of its own type, with the records of that type. TypeScript can't check this at the call,
 * so look up the function by the type of the same bot that you pass to it:
 *
 *     const closingText = byBotType<(bot: ExchangeOrder) => string>({ aip: (bot) => …, twap: (bot) => …, … });
 *     closingText(bot.orderType)?.(bot);
 */
export const byBotType = <Value>(table: { readonly [Type in BotType]: ForKind<Value, Type> }) => {
  const values: ReadonlyMap<unknown, Value> = new Map(Object.entries(table as Record<BotType, Value>));
  return (type: unknown): Value | undefined => values.get(type);
};
