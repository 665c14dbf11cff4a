import { $st } from '@/base/texts/translate';
import { isPriceOutOfTolerance } from '@/change/priceMoves';
import { toast } from '@/component/toast/toast';
import type { NewPosition } from '@/futures/open/oneClick/openOneClick';
import { checkBookLevel } from '@/futures/open/sharedPrices';
import { warnOfFarPrice } from '@/futures/screens/open/warnOfFarPrice';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { checkOpening } from './checkOpening';
import type { EnteredOpening } from './enteredOpening';
import { modesBySource } from './orderModes';

// Checks before a one-click position is sent. They stop it by throwing an error. If they return a warning, the user decides.

/** The position in a form, before and after `toTradedPosition`: coin-margined pairs are traded inverted. */
interface PositionToCheck {
  displayed: NewPosition;
  traded: NewPosition;
}

/** Warns of a limit price clearly worse than the market price, at which the order would trade immediately. */
const warnOfFarLimit = (opening: EnteredOpening, displayed: NewPosition, displayedMarketPrice: Numeric) => {
  const { symbol, displayedPair, source, change: changeForm } = opening;
  const { side, mode, price } = displayed;
  if (mode !== 'Limit' || !price) return undefined;
  if (!isPriceOutOfTolerance(side, price, displayedMarketPrice)) return undefined;
  // The user may have meant a trigger price.
  const canBeTrigger = changeForm !== undefined && modesBySource[source.type].includes('Trigger');
  const changeToTrigger = () => {
    changeForm?.({ mode: 'Trigger', price, isPriceChosen: true });
    toast($st('sf_deal_warning_to_trigger_success'));
  };
  return warnOfFarPrice({
    pair: symbol,
    displayedPair,
    side,
    price,
    toTrigger: canBeTrigger ? changeToTrigger : undefined,
  });
};

/** Compares the position with current prices. */
export const checkPrices = async (opening: EnteredOpening, { displayed, traded }: PositionToCheck) => {
  const { side, mode, price, isPostOnly } = displayed;
  const bookTier = opening.level?.tier;
  const [displayedMarketPrice] = await Promise.all([
    checkOpening({ ...opening, side, mode, price, isPostOnly }),
    bookTier && checkBookLevel(opening.symbol, traded.side, bookTier, traded.price),
  ]);
  return displayedMarketPrice ? warnOfFarLimit(opening, displayed, displayedMarketPrice) : undefined;
};

/**
 * Order modes that the slippage warning offers instead of a market order, by investment source. `oneClick` is the mode with a
 * slippage limit, see `orderModes`.
 */
const saferModes = { own: ['oneClick', 'limit'], bonus: [], propTrading: ['limit'] } as const;

/** Warns of high slippage. */
export const checkSlippage = (opening: EnteredOpening, { displayed, traded }: PositionToCheck) => {
  const { symbol, investInfo, leverage, source, change: changeForm } = opening;
  // Only market orders without a slippage limit can trade at any price.
  if (displayed.price || Number(traded.slippage)) return undefined;
  return checkSlippageWithWarning({
    pair: symbol,
    side: traded.side,
    quantity: new SafeDecimal(investInfo.invest).times(leverage).toFixed(),
    quantityType: 'quote',
    tradeType: 'futures',
    actionTypes: changeForm && saferModes[source.type],
    onRecommendAction: (saferMode) => {
      if (saferMode === 'limit') changeForm?.({ mode: 'Limit' });
      // `slippage: {}` restores the default limit, which the user may have turned off.
      else changeForm?.({ mode: 'OneClick', slippage: {} });
    },
  });
};
