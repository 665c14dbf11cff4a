import { setSymbolMarginType } from '@/futures/account/symbolSettings';
import { chooseFunding, type Funding } from '@/futures/open/funding';
import { changeFuturesPageSymbol } from '@/order/tradePage';

/** Shows a pair in the one-click form, to be paid with that money: the other form pays with the user's own. */
export const openWithFunding = async (funding: Funding, symbol: string): Promise<boolean> => {
  const { end } = await setSymbolMarginType({ symbol, mode: 'COMPLETELY_ISOLATED' });
  if (end !== 'accepted') return false;
  chooseFunding(funding);
  changeFuturesPageSymbol(symbol);
  return true;
};
