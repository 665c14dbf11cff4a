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

/**
 * Share of the confirmed size that must still be affordable. The new position is paid with the margin that closing returns. At a
 * leverage of 10, a price change of 0.5% (`conversionTolerance`) changes that margin by 5%, so 95% of the size is enough. At a high
 * leverage, it is half of the size.
 */
const requiredShareAt = (leverage: FuturesPosition['leverage']): SafeDecimal => {
  const acceptedReduction = new SafeDecimal(conversionTolerance).times(leverage || 1);
  return SafeDecimal.max(0.5, new SafeDecimal(1).minus(acceptedReduction));
};

/**
 * Reduces the opening order to what the balance allows now. Throws an error if the new position would be much smaller than the one
 * that the user has confirmed. This is checked before sending, as the first order already closes the old position.
 */
const limitToAffordable = (
  [close, open]: Requests,
  currentRequests: Requests,
  leverage: FuturesPosition['leverage'],
): Requests => {
  const confirmedAmount = new SafeDecimal(open.amount);
  const amount = SafeDecimal.min(confirmedAmount, currentRequests[1].amount);
  const isEnough = amount.greaterThanOrEqualTo(confirmedAmount.times(requiredShareAt(leverage)));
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
 * Reverses a manual position: a first order closes it, and a second one opens a position on the other side.
 *
 * 1. The user confirms both orders, and a warning if closing would move the price too far.
 * 2. If the position has changed meanwhile, the first step is repeated with the latest one.
 * 3. The second order is reduced to what the balance allows now.
 * 4. Both orders are sent, unless the price has become much worse than the one that the user saw.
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
        const confirmReversalOf = async (position: FuturesPosition, isChanged: boolean) => {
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
          // Repeats the slippage check if the user took time to confirm its warning. `reverseWithRequest` doesn't repeat it.
          await checkAgain();
          const latestPosition = await fetchPosition(position.position_id);
          if (!latestPosition) throw positionClosedError();
          return { position, requests, confirmedPrice, latestPosition };
        };
        let confirmed = await confirmReversalOf(displayedPosition, false);
        // If a stop-loss has closed a part meanwhile, the new position must not be larger than the rest.
        while (!isSame(termsOf(confirmed.latestPosition), termsOf(confirmed.position)))
          confirmed = await confirmReversalOf(confirmed.latestPosition, true);

        const { position, requests, confirmedPrice, latestPosition } = confirmed;
        const { requests: currentRequests } = await queryReverseRequest(latestPosition);
        const affordableRequests = limitToAffordable(requests, currentRequests, latestPosition.leverage);
        const checkPrice = () =>
          requireLivePrice(queryPrice(pair)).pipe(
            map((price) => {
              if (!isPriceStillAcceptable(requests[0].side, price, confirmedPrice)) throw new OutdatedError();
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
      },
      // Only for errors and cancellations before the orders are sent: `reportReversal` reports the orders.
      onOutcome: reportOrderOutcome(),
    });
  };
  return { reversePositionAction, isReversing: useBusy(reverseLockKey(displayedPosition.position_id)) };
};
