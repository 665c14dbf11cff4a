import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { setSymbolMarginType } from '@/futures/account/symbolSettings';
import { ownBalance } from '@/futures/open/investmentSource';
import { type FutureUIOrderParams, orderSizeOf } from '@/futures/open/manual/futuresOrder';
import { selectInvestmentSource } from '@/futures/open/useInvestmentSource';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import type { ChangeEntry } from './orderEntry';
import { reportOrderEvent } from './reportOrderEvent';

/**
 * Switches the pair to the one-click form. The form depends on the pair's margin mode: `COMPLETELY_ISOLATED` is the one-click
 * mode, in which each order opens a position of its own.
 */
const switchToOneClick = async ({ symbol }: ExchangeSymbol) => {
  const { status } = await setSymbolMarginType({ symbol, mode: 'COMPLETELY_ISOLATED' });
  if (status !== 'accepted') return;
  // Starts with the user's own funds, as in the form for manual orders.
  selectInvestmentSource(ownBalance);
  SetAppPreferences('orderType', 'OneClick');
};

/**
 * Returns the check that warns before a market order with high slippage. The user can then switch to a limit order or to the one-click
 * form instead.
 */
export const slippageCheckFor =
  (pair: ExchangeSymbol, change: ChangeEntry) => (choice: FutureUIOrderParams) => {
    if (!CalculateUtils.isFuturesMarket(choice.orderType)) return undefined;
    // An order that isn't reduce-only can also close something: `closing` is how much of an opposite position it closes first.
    const closesPosition = choice.reduceOnly || Number(choice.closing) > 0;
    return checkSlippageWithWarning({
      pair,
      side: choice.side,
      quantity: orderSizeOf(choice).quantity.toFixed(),
      quantityType: 'base',
      // Users can turn off the warning separately for reduce-only orders.
      tradeType: choice.reduceOnly ? 'futures_close' : 'futures',
      // A one-click order can't close a manual position: it opens another one beside it.
      actionTypes: closesPosition ? ['limit'] : ['limit', 'oneClick'],
      onRecommendAction: (alternative) => {
        reportOrderEvent(pair, 'slippage_warning_confirm_recommend', {
          symbol: pair.symbol,
          type: alternative === 'limit' ? 'limit' : 'oneclick',
          marginType: choice.marginType,
        });
        if (alternative === 'limit') change({ kind: 'limit' });
        else void switchToOneClick(pair);
      },
    });
  };
