import { useStr } from '@/base/texts/translate';
import { useUnanswered } from '@/change/recovery/unanswered';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { dedupeKeyOf, openingLockKey, openOneClick } from '@/futures/open/oneClick/openOneClick';
import { setLocalDefaultInvest, setLocalDefaultReverseMargin } from '@/futures/open/openingChoices';
import { refreshInvestmentSources } from '@/futures/open/useInvestmentSource';
import { reportOrOfferTopUp } from '@/futures/screens/open/reportOrOfferTopUp';
import { useTopUp } from '@/futures/screens/open/useTopUp';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import type { CustomOrderSide } from '@/order/terms';
import { type EnteredOpening, positionOf } from './enteredOpening';
import { checkPrices, checkSlippage } from './openingChecks';
import { toTradedPosition } from './openingEntry';
import { reportOpenedPosition } from './reportOpenedPosition';
import { useOpeningConfirmation } from './useOpeningConfirmation';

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
  const { symbol, displayedPair, investInfo, source, leader, clearForm, onOpened } = opening;
  const isOwnMoney = source.type === 'own';
  const confirmationOf = useOpeningConfirmation(opening);
  const topUpOwnMoney = useTopUp(symbol, { isOneClick: true });

  const afterAccepted = () => {
    // The amount of a bonus is fixed, so it isn't saved as the user's default.
    if (isOwnMoney) {
      setLocalDefaultInvest(symbol.quote, investInfo.invest);
      setLocalDefaultReverseMargin(symbol.quote, investInfo.reverseMargin ?? '');
    } else refreshInvestmentSources();
    onOpened();
  };

  return (side: CustomOrderSide, title: string): Promise<ChangeOutcome> => {
    const displayed = positionOf(opening, side);
    const traded = toTradedPosition(displayed);
    // Limit and trigger orders have a price, and may wait for it. All others open the position immediately.
    const reportOpening = displayed.price
      ? reportOrderOutcome(st('trade_create_order_success'))
      : reportOpenedPosition({ symbol, displayedPair, side });
    return openOneClick(traded, reportOrOfferTopUp(isOwnMoney ? topUpOwnMoney : undefined, reportOpening), {
      checks: [
        // Only set if the user copies the position of a leader.
        () => leader?.isLeaderShareUnchanged(),
        () => checkPrices(opening, { displayed, traded }),
        () => checkSlippage(opening, { displayed, traded }),
      ],
      confirm: confirmationOf(displayed, title),
      clearForm,
      afterAccepted,
    });
  };
};
