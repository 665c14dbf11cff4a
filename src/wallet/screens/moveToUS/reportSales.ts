import { $st } from '@/base/texts/translate';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { showErrorToast, toast } from '@/component/toast/toast';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { OrderNotFilledError } from '@/wallet/conversion/findTrade';
import type { SaleResult } from '@/wallet/moveToUS/sellCoins';

/** Error code of `MoveUSSellCoin`: the order was accepted, but can't be loaded. */
const orderNotFound = '-2';
const errorCodeIn = (outcome: ChangeOutcome) =>
  outcome.status === 'rejected' ? errorCodeOf(outcome.error) : undefined;

const stateOf = ({ saleOutcome }: SaleResult) => {
  if (saleOutcome.status === 'accepted') return saleOutcome.reply;
  // Even if the first of two orders was accepted: what they have sold isn't known.
  if (saleOutcome.status === 'unknown' || errorCodeIn(saleOutcome) === orderNotFound) return 'unknown';
  // `done` counts accepted orders, including one that was not filled.
  const filledOrders =
    saleOutcome.status === 'rejected' && saleOutcome.error instanceof OrderNotFilledError
      ? saleOutcome.done - 1
      : saleOutcome.done;
  // The coin was sold for another one, which was not sold for USDT.
  return filledOrders > 0 ? 'half' : 'not';
};

/** Reports the outcome of each sale: unknown ones first, then incomplete ones, then failed ones. */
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
  const [unknown, part, half, notSold] = [
    namesOf('unknown'),
    namesOf('part'),
    namesOf('half'),
    namesOf('not'),
  ];
  const lines = [
    unknown && $st('move_sold_unknown', { coins: unknown }),
    part && $st('move_sold_part', { coins: part }),
    half && $st('move_sold_half', { coins: half }),
    notSold && $st('move_sold_not', { coins: notSold }),
  ].filter(Boolean);
  if (lines.length) toast(lines.join('\n'), 6000);
  // There are no results if another user has signed in before the first sale.
  else if (sales.length) toast($st('move_sold'));
};
