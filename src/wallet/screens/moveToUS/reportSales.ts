import { $st } from '@/base/texts/translate';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { showErrorToast, toast } from '@/component/toast/toast';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { SaleEnd } from '@/wallet/moveToUS/sellCoins';
import { OrderNotFilledError } from '@/wallet/swap/findTrade';

const stateOf = ({ end }: SaleEnd) => {
  if (end.end === 'accepted') return 'sold';
  // `done` also counts an accepted order that was not filled.
  const traded = end.end === 'refused' && end.error instanceof OrderNotFilledError ? end.done - 1 : end.done;
  // The coin was sold for another one, which was not sold for USDT.
  if (traded > 0) return 'half';
  return end.end === 'unknown' ? 'unknown' : 'not';
};

/** Reports the outcome of each sale: unknown ones first, then incomplete ones, then failed ones. */
export const reportSales = (outcome: ChangeOutcome<SaleEnd[]>) => {
  if (outcome.end !== 'accepted') return reportOutcome()(outcome);
  const sales = outcome.reply;
  const [only] = sales;
  if (sales.length === 1 && only?.end.end === 'refused' && stateOf(only) === 'not')
    return showErrorToast(only.end.error);
  const named = (state: ReturnType<typeof stateOf>) =>
    sales
      .filter((sale) => stateOf(sale) === state)
      .map(({ coin }) => SymbolDataProvider.getCoinDisplay(coin))
      .join(', ');
  const [unknown, half, not] = [named('unknown'), named('half'), named('not')];
  const lines = [
    unknown && $st('move_sold_unknown', { coins: unknown }),
    half && $st('move_sold_half', { coins: half }),
    not && $st('move_sold_not', { coins: not }),
  ].filter(Boolean);
  if (lines.length) toast(lines.join('\n'), 6000);
  else if (sales.length) toast($st('move_sold'));
};
