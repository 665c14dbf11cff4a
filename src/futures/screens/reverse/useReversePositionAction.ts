import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { isSame, noPrecondition } from '@/change/precondition';
import { conversionTolerance } from '@/change/priceMoves';
import { requireLivePrice } from '@/change/requireLivePrice';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { fetchPosition, positionClosedError, refetchAccount } from '@/futures/account/livePosition';
import { isPriceStillAcceptable } from '@/futures/open/sharedPrices';
import { queryPrice } from '@/futures/pair/queryPrice';
import type { reverseRequests } from '@/futures/reverse/reverseRequests';
import { useFuturesReverseParams } from '@/futures/reverse/useFuturesReverseParams';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { confirmManualReversal } from './confirmManualReversal';
import { reportReversal } from './reportReversal';

type Requests = ReturnType<typeof reverseRequests>;

/** Minimum share of the displayed size that must still be affordable, even at a high leverage. */
const minShare = 0.5;

/**
 * Reduces the opening order to what the balance allows now. Throws an error if the new position would be much smaller than the one
 * that the user has confirmed. This is checked before sending, as the first order already closes the old position.
 */
const limitToAffordable = (
  [close, open]: Requests,
  currentRequests: Requests,
  leverage: FuturesPosition['leverage'],
): Requests => {
  const displayedAmount = new SafeDecimal(open.amount);
  const amount = SafeDecimal.min(displayedAmount, currentRequests[1].amount);
  // The new position is paid with the margin that closing returns. A price change within the tolerance reduces it by the change
  // times the leverage, such as 5% at 10x, and with it the affordable size. That is accepted.
  const maxReduction = new SafeDecimal(conversionTolerance).times(leverage || 1);
  const requiredShare = SafeDecimal.max(minShare, maxReduction.negated().plus(1));
  const isEnough = amount.greaterThanOrEqualTo(displayedAmount.times(requiredShare));
  if (!isEnough) throw new OutdatedError();
  return [close, { ...open, amount: amount.toFixed() }];
};

/** The values that both orders depend on. The sign of the quantity is the side. */
const termsOf = ({ positionQuantity, leverage, isolated_mode }: FuturesPosition) => ({
  positionQuantity,
  leverage,
  isolated_mode,
});

const reverseLockKey = (id: string) => `futures/reverse/${id}`;

/**
 * Reverses a manual position: a first order closes it, and a second one opens a position on the other side. The user confirms both
 * orders. If the position changes before they are sent, the user is asked again.
 */
export const useReversePositionAction = (displayedPosition: FuturesPosition) => {
  const { queryReverseRequest, reverseWithRequest } = useFuturesReverseParams();
  const pair = useSymbolWithDefault(displayedPosition.symbol);
  const reversePositionAction = async () => {
    // During maintenance, the server accepts orders that close a position, but none that open one. So only the first of the two
    // orders would be executed.
    if (SymbolMaintainUtils.showMaintainSheetIfNeed({ symbol: pair, $st, isManualTrade: true })) return;
    await change({
      lockKey: reverseLockKey(displayedPosition.position_id),
      kind: 'futures.reverse',
      choice: displayedPosition,
      precondition: noPrecondition('asks again if the position has changed'),
      steps: async (_, { askUser, check, checkAgain }) => {
        let position = displayedPosition;
        let isChanged = false;
        // Repeated with the latest position if it has changed during the confirmation.
        for (;;) {
          const { requests, latestPrice } = await queryReverseRequest(position);
          const { price: confirmedPrice = latestPrice } = await askUser(
            confirmManualReversal(position, { requests, isChanged }),
          );
          const symbol = SymbolDataProvider.getSymbol(position.symbol);
          const [{ side, amount }] = requests;
          if (symbol)
            await check(() =>
              checkSlippageWithWarning({
                pair: { base: symbol.base, quote: symbol.quote },
                side,
                quantity: amount,
                quantityType: 'base',
                tradeType: 'futures_close',
              }),
            );
          // Required as `reverseWithRequest` is a change of its own, which doesn't run the checks of this one.
          await checkAgain();
          // If a stop-loss has closed a part meanwhile, the new position must not be larger than the rest.
          const latestPosition = await fetchPosition(position.position_id);
          if (!latestPosition) throw positionClosedError();
          if (!isSame(termsOf(latestPosition), termsOf(position))) {
            position = latestPosition;
            isChanged = true;
            continue;
          }
          const { requests: currentRequests } = await queryReverseRequest(latestPosition);
          const affordableRequests = limitToAffordable(requests, currentRequests, latestPosition.leverage);
          const checkPrice = () =>
            requireLivePrice(queryPrice(pair)).pipe(
              map((price) => {
                if (!isPriceStillAcceptable(side, price, confirmedPrice)) throw new OutdatedError();
              }),
            );
          await reverseWithRequest(
            position,
            affordableRequests,
            reportReversal(position.position_id, pair),
            // Runs before each of the two orders.
            checkPrice,
          );
          await refetchAccount();
          return;
        }
      },
      // Only for errors and cancellations before the orders are sent: `reportReversal` reports the orders.
      onOutcome: reportOrderOutcome(),
    });
  };
  return { reversePositionAction, isReversing: useBusy(reverseLockKey(displayedPosition.position_id)) };
};
