import type { Messages } from '@/base/texts/generated/messages';
import { $st } from '@/base/texts/translate';
import type en from './texts/en.json';

/** Ids of client-side errors, which are also the ids of their texts. `SF`: one-click trading of futures. */
export type TradeErrorId = Extract<keyof typeof en, `${'TRADE' | 'CLOSE' | 'SF'}_${string}`>;

/** Thrown by checks, with the localized message. */
export interface TradeError {
  code: string;
  message: string;
  data?: unknown;
}

/** Values for the placeholders of a text, if it has any. */
type Values<Id extends TradeErrorId> = Messages[Id] extends undefined ? [] : [values: Messages[Id]];

export const tradeError = <Id extends TradeErrorId>(id: Id, ...values: Values<Id>): TradeError => {
  const [data] = values;
  // The id is shown if its text is missing.
  return { code: id, message: $st(id, data, id), ...(data && { data }) };
};
