import { setSymbolMarginType } from '@/futures/account/symbolSettings';
import { type InvestmentSource } from '@/futures/open/investmentSource';
import { selectInvestmentSource } from '@/futures/open/useInvestmentSource';
import { changeFuturesPageSymbol } from '@/order/tradePage';

/**
 * Opens the one-click form of a pair with this source. The manual form only supports the user's own balance. Resolves to false,
 * without opening it, if the mode can't be changed.
 */
export const openWithSource = async (source: InvestmentSource, symbol: string): Promise<boolean> => {
  // The margin mode determines which form the futures page shows. This one stands for the one-click form.
  const { status } = await setSymbolMarginType({ symbol, mode: 'COMPLETELY_ISOLATED' });
  if (status !== 'accepted') return false;
  selectInvestmentSource(source);
  changeFuturesPageSymbol(symbol);
  return true;
};
