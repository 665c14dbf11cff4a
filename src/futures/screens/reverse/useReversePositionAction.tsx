import { Text } from 'react-native';
import { map } from 'rxjs';
import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { isSame, noPrecondition } from '@/change/precondition';
import { conversionTolerance } from '@/change/priceMoves';
import { requireLivePrice } from '@/change/requireLivePrice';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ErrorText } from '@/component/text/ErrorText';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { fetchPosition, positionClosedError, refetchAccount } from '@/futures/account/livePosition';
import { manualCloseResult } from '@/futures/close/closeResult';
import { isPriceStillAcceptable } from '@/futures/open/sharedPrices';
import { useKnownFeeRate } from '@/futures/pair/feeRates';
import { queryPrice } from '@/futures/pair/queryPrice';
import type { reverseRequests } from '@/futures/reverse/reverseRequests';
import { useFuturesReverseParams } from '@/futures/reverse/useFuturesReverseParams';
import { RealizedProfitNote, useCloseProfitText } from '@/futures/screens/close/RealizedProfitNote';
import { useRealizedProfits } from '@/futures/screens/close/useRealizedProfits';
import { useFeeText } from '@/futures/screens/components/useFeeText';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { useTicker } from '@/market/ticker/useTicker';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { reportReversal } from './reportReversal';

type Requests = ReturnType<typeof reverseRequests>;

interface SheetProps {
  position: FuturesPosition;
  requests: Requests;
  /** The values have changed since the user confirmed them. */
  isChanged: boolean;
  onCancel: () => void;
  /** Called with the price used for the displayed result; undefined if that was unknown. */
  onConfirm: (price?: Numeric) => void;
}

const ReverseSheet = ({ position, requests: [close, open], isChanged, onCancel, onConfirm }: SheetProps) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const symbol = useSymbolWithDefault(position.symbol);
  const { base, quote, baseDisplay: coin, quoteDisplay } = symbol;
  const latest = useTicker({ base, quote })?.latest;
  const feeText = useFeeText(symbol);
  const rates = useKnownFeeRate(position.symbol);
  const realizedProfit = useRealizedProfits([position])(position);
  const resultText = useCloseProfitText();
  const closeResult =
    latest && rates
      ? manualCloseResult(
          position,
          { quantity: close.amount, price: latest, rates, feeType: 'taker' },
          realizedProfit,
        )
      : undefined;
  const tradedQuantity = new SafeDecimal(close.amount).plus(open.amount);
  // Derived from the closing order, as WebSocket updates of a position can omit its side.
  const isLong = close.side === 'SELL';
  const [long, short] = [st('tag_position_long'), st('tag_position_short')];
  return (
    <SheetFrame
      title={st('reverse_title', { pair: `${coin}/${quoteDisplay}` })}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        { text: st('reverse_yes'), onPress: () => onConfirm(latest) },
      ]}
    >
      {isChanged && <ErrorText style={style.warning}>{st('reverse_changed')}</ErrorText>}
      <ParamsList
        data={[
          { title: st('reverse_direction'), value: isLong ? `${long} → ${short}` : `${short} → ${long}` },
          { title: st('reverse_closes'), value: `${num(close.amount)} ${coin}` },
          { title: st('close_pnl_after_fees'), value: resultText(closeResult?.result, quote) },
          { title: st('reverse_opens'), value: `${num(open.amount)} ${coin}` },
          {
            title: st('futures_fee_estimate'),
            value: feeText(latest && tradedQuantity.times(latest), 'taker'),
          },
        ]}
      />
      <RealizedProfitNote sums={[{ coin: quote, sum: closeResult?.booked }]} />
      <Text style={style.note}>{st('reverse_note')}</Text>
    </SheetFrame>
  );
};

/** Emits the price that was displayed when the user confirmed, or `false` if the user cancels, which ends the change. */
const confirm = (position: FuturesPosition, requests: Requests, isChanged: boolean) =>
  showQuestion<{ price?: Numeric } | false>(
    presentInSheet(),
    ({ answer, leave }) => (
      <ReverseSheet
        {...{ position, requests, isChanged }}
        onCancel={leave}
        onConfirm={(price) => answer({ price })()}
      />
    ),
    { answerIfClosed: false },
  );

/** Minimum share of the displayed size that must still be affordable, whatever the price change. */
const minShare = 0.5;

/** Reduces the opening order to what the balance allows. Checked before sending, as the position is closed first. */
const limitToAffordable = (
  [close, open]: Requests,
  currentRequests: Requests,
  leverage: FuturesPosition['leverage'],
): Requests => {
  const displayedAmount = new SafeDecimal(open.amount);
  const amount = SafeDecimal.min(displayedAmount, currentRequests[1].amount);
  // While the price stays within the tolerance, the margin that closing returns can shrink by up to this share.
  const maxReduction = new SafeDecimal(conversionTolerance).times(leverage || 1);
  if (
    !amount.greaterThanOrEqualTo(
      displayedAmount.times(SafeDecimal.max(minShare, maxReduction.negated().plus(1))),
    )
  )
    throw new OutdatedError();
  return [close, { ...open, amount: amount.toFixed() }];
};

/** The values that both orders depend on. The sign of the quantity is the side. */
const termsOf = ({ positionQuantity, leverage, isolated_mode }: FuturesPosition) => ({
  positionQuantity,
  leverage,
  isolated_mode,
});

const reverseLockKey = (id: string) => `futures/reverse/${id}`;

/** Reverses a manual position after the user has confirmed both orders. */
export const useReversePositionAction = (displayedPosition: FuturesPosition) => {
  const { queryReverseRequest, reverseWithRequest } = useFuturesReverseParams();
  const pair = useSymbolWithDefault(displayedPosition.symbol);
  const reversePositionAction = async () => {
    // Closing is always allowed: the position would be closed, and no new one opened.
    if (SymbolMaintainUtils.showMaintainSheetIfNeed({ symbol: pair, $st, isManualTrade: true })) return;
    await change({
      lockKey: reverseLockKey(displayedPosition.position_id),
      kind: 'futures.reverse',
      choice: displayedPosition,
      precondition: noPrecondition('asks again if the position has changed'),
      steps: async (_, { askUser, check, checkAgain }) => {
        let position = displayedPosition;
        let isChanged = false;
        // Asks again with the latest position if it has changed during the confirmation.
        for (;;) {
          const { requests, latestPrice } = await queryReverseRequest(position);
          const { price: confirmedPrice = latestPrice } = await askUser(
            confirm(position, requests, isChanged),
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
          if (isSame(termsOf(latestPosition), termsOf(position))) {
            const { requests: currentRequests } = await queryReverseRequest(latestPosition);
            const affordableRequests = limitToAffordable(requests, currentRequests, latestPosition.leverage);
            await reverseWithRequest(
              position,
              affordableRequests,
              reportReversal(position.position_id, pair),
              // Runs before each of the two orders.
              () =>
                requireLivePrice(queryPrice(pair)).pipe(
                  map((price) => {
                    if (!isPriceStillAcceptable(side, price, confirmedPrice)) throw new OutdatedError();
                  }),
                ),
            );
            await refetchAccount();
            return;
          }
          position = latestPosition;
          isChanged = true;
        }
      },
      // Only for errors and cancellations before the orders are sent: `reportReversal` reports the orders.
      onOutcome: reportOrderOutcome(),
    });
  };
  return { reversePositionAction, isReversing: useBusy(reverseLockKey(displayedPosition.position_id)) };
};

const styles = createStyles((t) => ({
  warning: { marginBottom: 8, ...font.body, color: t.colorWarning },
  note: { marginTop: 8, ...font.label, color: t.secondary },
}));
