import { useStr } from '@/base/texts/translate';
import { isPriceOutOfTolerance } from '@/change/priceMoves';
import { useUnanswered } from '@/change/recovery/unanswered';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';
import { dedupeKeyOf, openingLockKey, openOneClick } from '@/futures/open/oneClick/openOneClick';
import { setLocalDefaultInvest, setLocalDefaultReverseMargin } from '@/futures/open/openingChoices';
import { checkBookLevel } from '@/futures/open/sharedPrices';
import { refreshInvestmentSources } from '@/futures/open/useInvestmentSource';
import { reportOrOfferTopUp } from '@/futures/screens/open/reportOrOfferTopUp';
import { useTopUp } from '@/futures/screens/open/useTopUp';
import { warnOfFarPrice } from '@/futures/screens/open/warnOfFarPrice';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import type { CustomOrderSide } from '@/order/terms';
import { checkOpening } from './checkOpening';
import { type EnteredOpening, positionOf } from './enteredOpening';
import { toTradedPosition } from './openingEntry';
import { modesBySource } from './orderModes';
import { reportOpenedPosition } from './reportOpenedPosition';
import { useOpeningConfirmation } from './useOpeningConfirmation';

/** Order modes that the slippage warning of a market order offers instead, by investment source. */
const saferModes = { own: ['oneClick', 'limit'], bonus: [], propTrading: ['limit'] } as const;

/** Whether an earlier request for the same position has no known outcome, on either side. */
export const useMayHaveOpened = (opening: EnteredOpening): boolean => {
  const lockKey = openingLockKey(opening.symbol.symbol);
  const dedupeKeyFor = (side: CustomOrderSide) => dedupeKeyOf(toTradedPosition(positionOf(opening, side)));
  const mayBeLong = useUnanswered(lockKey, dedupeKeyFor('BUY'));
  const mayBeShort = useUnanswered(lockKey, dedupeKeyFor('SELL'));
  return mayBeLong || mayBeShort;
};

/**
 * Returns a function that checks, confirms and sends the one-click position in the form. `title` is the text of the tapped button.
 */
export const useOpening = (opening: EnteredOpening) => {
  const st = useStr();
  const { symbol, displayedPair, entry, investInfo, leverage, source, level } = opening;
  // `changeForm` is undefined in forms with only one order mode. `leader` is set if the user copies a position.
  const { change: changeForm, leader, clearForm, onOpened } = opening;
  const { mode } = entry;
  const confirmationOf = useOpeningConfirmation(opening);
  // All modes of this form open one-click positions.
  const topUp = useTopUp(symbol, { isOneClick: true });

  return (side: CustomOrderSide, title: string): Promise<ChangeOutcome> => {
    const displayedPosition = positionOf(opening, side);
    const { price, isPostOnly } = displayedPosition;
    // `side` and `price` are displayed ones. For coin-margined pairs, the traded ones are inverted.
    const tradedPosition = toTradedPosition(displayedPosition);
    // Set if a level of the order book determines the price, such as the best bid.
    const tier = level?.tier;
    // Limit and trigger orders have a price, and may wait for it. All others open the position immediately.
    const reportOpening = price
      ? reportOrderOutcome(st('trade_create_order_success'))
      : reportOpenedPosition({ symbol, displayedPair, side });
    const checkPrices = async () => {
      const [displayedMarketPrice] = await Promise.all([
        checkOpening({ ...opening, side, mode, price, isPostOnly }),
        tier && checkBookLevel(symbol, tradedPosition.side, tier, tradedPosition.price),
      ]);
      if (mode !== 'Limit' || !price || !displayedMarketPrice) return undefined;
      // A limit price clearly worse than the market price would trade immediately. The user may have meant a trigger price.
      if (!isPriceOutOfTolerance(side, price, displayedMarketPrice)) return undefined;
      const canBeTrigger = modesBySource[source.type].includes('Trigger');
      return warnOfFarPrice({
        pair: symbol,
        displayedPair,
        side,
        price,
        toTrigger:
          changeForm && canBeTrigger
            ? () => {
                changeForm({ mode: 'Trigger', price, isPriceChosen: true });
                toast(st('sf_deal_warning_to_trigger_success'));
              }
            : undefined,
      });
    };
    const checkSlippage = () => {
      // Only market orders without a slippage limit can trade at any price.
      if (price || Number(tradedPosition.slippage)) return undefined;
      return checkSlippageWithWarning({
        pair: symbol,
        side: tradedPosition.side,
        quantity: new SafeDecimal(investInfo.invest).times(leverage).toFixed(),
        quantityType: 'quote',
        tradeType: 'futures',
        actionTypes: changeForm && saferModes[source.type],
        // `slippage: {}` restores the default limit, which the user may have turned off.
        onRecommendAction: (alternative) =>
          changeForm?.(alternative === 'limit' ? { mode: 'Limit' } : { mode: 'OneClick', slippage: {} }),
      });
    };
    return openOneClick(
      tradedPosition,
      // Only the user's own funds can be topped up.
      reportOrOfferTopUp(source.type === 'own' ? topUp : undefined, reportOpening),
      {
        // A check stops the order by throwing an error or returning false. If it returns a warning, the user decides.
        checks: [() => leader?.isLeaderShareUnchanged(), checkPrices, checkSlippage],
        confirm: confirmationOf(displayedPosition, title),
        clearForm,
        afterAccepted: () => {
          // The amount of a bonus is fixed, so it isn't saved as the user's default.
          if (source.type === 'own') {
            setLocalDefaultInvest(symbol.quote, investInfo.invest);
            setLocalDefaultReverseMargin(symbol.quote, investInfo.reverseMargin ?? '');
          } else refreshInvestmentSources();
          onOpened();
        },
      },
    );
  };
};
