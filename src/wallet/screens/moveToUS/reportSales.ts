import { $st } from '@/base/texts/translate';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { showErrorToast, toast } from '@/component/toast/toast';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { OrderNotFilledError } from '@/wallet/conversion/findTrade';
import type { Sold } from '@/wallet/moveToUS/saleOrders';
import type { SaleResult } from '@/wallet/moveToUS/sellCoins';

/** Error code of `MoveUSSellCoin`: the order was accepted, but can't be loaded. */
const orderNotFound = '-2';
const errorCodeIn = (outcome: ChangeOutcome) =>
  outcome.status === 'rejected' ? errorCodeOf(outcome.error) : undefined;

/**
 * How much of a coin was sold for USDT. Some coins take two orders: DOGE is sold for BTC, and then the BTC for USDT.
 * `firstOrderOnly`: the user now has the BTC.
 */
const stateOf = ({ saleOutcome }: SaleResult): Sold | 'firstOrderOnly' => {
  if (saleOutcome.status === 'accepted') return saleOutcome.reply;
  // One order with an unknown result is enough, even if the other one was accepted.
  if (saleOutcome.status === 'unknown' || errorCodeIn(saleOutcome) === orderNotFound) return 'unknown';
  // `done` counts accepted orders, including one that was not filled.
  const filledOrders =
    saleOutcome.status === 'rejected' && saleOutcome.error instanceof OrderNotFilledError
      ? saleOutcome.done - 1
      : saleOutcome.done;
  return filledOrders > 0 ? 'firstOrderOnly' : 'not';
};

/**
 * Shows what was sold after a user has sold coins that the app's edition for the United States doesn't support. Lists the coins
 * with an unknown result first, then those that were partly sold, then those that were not.
 */
export const reportSales = (outcome: ChangeOutcome<SaleResult[]>) => {
  if (outcome.status !== 'accepted') return reportOutcome()(outcome);
  const sales = outcome.reply;
  const [onlySale] = sales;
  if (sales.length === 1 && onlySale?.saleOutcome.status === 'rejected' && stateOf(onlySale) === 'not')
    return showErrorToast(onlySale.saleOutcome.error);
  const namesOf = (state: ReturnType<typeof stateOf>) =>
    sales
      .filter((sale) => stateOf(sale) === state)
      .map(({ coin }) => SymbolDataProvider.getCoinDisplay(coin))
      .join(', ');
  const unknown = namesOf('unknown');
  const partlySold = namesOf('part');
  const notYetForUsdt = namesOf('firstOrderOnly');
  const notSold = namesOf('not');
  const lines = [
    unknown && $st('move_sold_unknown', { coins: unknown }),
    partlySold && $st('move_sold_part', { coins: partlySold }),
    notYetForUsdt && $st('move_sold_half', { coins: notYetForUsdt }),
    notSold && $st('move_sold_not', { coins: notSold }),
  ].filter(Boolean);
  if (lines.length) toast(lines.join('\n'), 6000);
  // There are no results if another user has signed in before the first sale.
  else if (sales.length) toast($st('move_sold'));
};
