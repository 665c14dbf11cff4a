// Records the changes of simulated spot grids.

import type { TradingDesk } from '../../bots/tradingDesk';
import { formatMoney, type Money } from '../../money';
import { pageOf } from '../../pages';

/** Record of a change of a running grid. */
interface Change {
  type: 'addPosition' | 'adjustParams' | 'profitAutoReinvest';
  create_time: number;
  invest_amount: string;
  invest_coin: string;
  base_amount: string;
  quote_amount: string;
}

/** Records changes of a spot grid, for the lists that the app requests. */
export const createGridChanges = (desk: TradingDesk) => {
  const { base, quote } = desk.pair;
  const changes: Change[] = [];
  const holdings = (): [base: Money, quote: Money] => [desk.botBalance(base), desk.botBalance(quote)];
  return {
    holdings,
    /** Pass the balances from before the change if the change itself has traded. */
    note: (changeType: Change['type'], invested: Money, [baseBefore, quoteBefore] = holdings()) =>
      changes.push({
        type: changeType,
        create_time: desk.now(),
        invest_amount: formatMoney(invested),
        invest_coin: quote,
        base_amount: formatMoney(desk.botBalance(base) - baseBefore),
        quote_amount: formatMoney(desk.botBalance(quote) - quoteBefore),
      }),
    lists: {
      adjust_record_list: (query: Record<string, string>) => pageOf(changes.toReversed(), query),
      reinvest_list: (query: Record<string, string>) =>
        pageOf(
          changes.filter(({ type: changeType }) => changeType === 'profitAutoReinvest').toReversed(),
          query,
        ),
    },
  };
};
