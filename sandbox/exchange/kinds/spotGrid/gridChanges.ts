import type { Desk } from '../../bots/bot';
import { type Money, textOf } from '../../money';
import { pageOf } from '../../pages';

/** A record of what has been changed on a running grid. */
interface Change {
  type: 'addPosition' | 'adjustParams' | 'profitAutoReinvest';
  create_time: number;
  invest_amount: string;
  invest_coin: string;
  base_amount: string;
  quote_amount: string;
}

/** Remembers what is changed on a spot grid, and tells it as the app's lists ask for it. */
export const createGridChanges = (desk: Desk) => {
  const { base, quote } = desk.pair;
  const changes: Change[] = [];
  const holdings = (): [base: Money, quote: Money] => [desk.balance(base), desk.balance(quote)];
  return {
    holdings,
    /** `before`: what the grid held then, where the change itself has traded. */
    note: (what: Change['type'], invested: Money, [baseThen, quoteThen] = holdings()) =>
      changes.push({
        type: what,
        create_time: desk.now(),
        invest_amount: textOf(invested),
        invest_coin: quote,
        base_amount: textOf(desk.balance(base) - baseThen),
        quote_amount: textOf(desk.balance(quote) - quoteThen),
      }),
    lists: {
      adjust_record_list: (query: Record<string, string>) => pageOf(changes.toReversed(), query),
      reinvest_list: (query: Record<string, string>) =>
        pageOf(changes.filter(({ type: what }) => what === 'profitAutoReinvest').toReversed(), query),
    },
  };
};
