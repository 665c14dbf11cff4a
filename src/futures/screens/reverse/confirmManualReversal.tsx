/*
 * Asks the user in a sheet to confirm the two orders of a manual reversal, and hands the answer
 * back without sending anything itself. The caller prepares the requests; the sheet shows their
 * amounts as given, and derives the profit and the fee from the live ticker price. That price
 * travels back with the confirmation, so that the caller can compare it with the price at the time
 * of sending.
 */
import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ErrorText } from '@/component/text/ErrorText';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { manualCloseResult } from '@/futures/close/closeResult';
import { useKnownFeeRate } from '@/futures/pair/feeRates';
import type { reverseRequests } from '@/futures/reverse/reverseRequests';
import { RealizedProfitNote, useCloseProfitText } from '@/futures/screens/close/RealizedProfitNote';
import { useRealizedProfits } from '@/futures/screens/close/useRealizedProfits';
import { useFeeText } from '@/futures/screens/components/useFeeText';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { useTicker } from '@/market/ticker/useTicker';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * A pair in fixed order: the closing order first, the opening one second. The sheet destructures
 * it by position, so swapping them would also swap the displayed amounts and the direction.
 */
type Requests = ReturnType<typeof reverseRequests>;

interface SheetProps {
  position: FuturesPosition;
  /**
   * The opening amount is an upper limit: `useReversePositionAction` may lower it to what the
   * balance allows before sending, but doesn't raise it.
   */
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
  // Undefined while the ticker has no price. The user can still confirm then, and the caller falls
  // back to the price that it queried along with the requests.
  const latest = useTicker({ base, quote })?.latest;
  const feeText = useFeeText(symbol);
  const rates = useKnownFeeRate(position.symbol);
  const realizedProfit = useRealizedProfits([position])(position);
  const resultText = useCloseProfitText();
  // Covers only the closing order. Without a price or the user's own rates it stays undefined, and
  // the rows below receive undefined instead of a profit based on guessed fees.
  const closeResult =
    latest && rates
      ? manualCloseResult(
          position,
          { quantity: close.amount, price: latest, rates, feeType: 'taker' },
          realizedProfit,
        )
      : undefined;
  // A fee is due on both orders, so the estimate uses their sum: closing 2 and opening 1.9 at a
  // price of 100 gives a traded value of 390. `SafeDecimal` also matters because amounts can be
  // strings, which `+` would join.
  const tradedQuantity = new SafeDecimal(close.amount).plus(open.amount);
  // Derived from the closing order, as WebSocket updates of a position can omit its side.
  const isLong = close.side === 'SELL';
  // Shared by both directions: a closing `SELL` reads long → short, a closing `BUY` short → long.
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
      <RealizedProfitNote sums={[{ coin: quote, sum: closeResult?.earlierProfit }]} />
      <Text style={style.note}>{st('reverse_note')}</Text>
    </SheetFrame>
  );
};

/** Emits the price that was displayed when the user confirmed, or `false` if the user cancels, which ends the change. */
export const confirmManualReversal = (
  position: FuturesPosition,
  { requests, isChanged }: Pick<SheetProps, 'requests' | 'isChanged'>,
) =>
  showQuestion<{ price?: Numeric } | false>(
    presentInSheet(),
    ({ answer, close }) => (
      <ReverseSheet
        {...{ position, requests, isChanged }}
        onCancel={close}
        onConfirm={(price) => answer({ price })}
      />
    ),
    { answerIfClosed: false },
  );

const styles = createStyles((t) => ({
  warning: { marginBottom: 8, ...font.body, color: t.colorWarning },
  note: { marginTop: 8, ...font.label, color: t.secondary },
}));
