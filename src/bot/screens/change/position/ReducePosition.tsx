/*
 * Shows a form for closing part of a futures smart trade's position and sends the reduction. The
 * typed amount is in the displayed coin; dividing it by the displayed size gives a fraction, and
 * everything else follows from that fraction: the quantity to send, the estimated profit and the
 * percentage shown. The sheet and the share picker edit the same amount text, so they stay in
 * step. On sending, a quantity that covers the whole traded size leads to the separate closing
 * flow, and a smaller one goes out as a reduction request.
 */
import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { reduceSmartTrade, tradedSizeOf } from '@/bot/change/position/reduceSmartTrade';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import { useAmountAndShare } from '@/bot/orderSize/useAmountAndShare';
import { AmountSheet } from '@/bot/screens/change/AmountSheet';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { showClose } from '@/bot/screens/change/openers';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { mayHaveSucceeded, reportOutcome } from '@/change/reportOutcome';
import { FractionPicker } from '@/component/choice/FractionPicker';
import { useChoice } from '@/component/form/FormScope';
import { useKnownFeeRate } from '@/futures/pair/feeRates';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { coinName } from '@/market/pair/coinName';
import { futuresModeOf } from '@/market/pair/futuresModeOf';
import { marginFormat } from '@/market/pair/marginFormat';
import { useLatestPrice } from '@/market/ticker/latestPrice';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useAppPreferences } from '@/order/choices/appPreferences';

/**
 * Closes a part of the position of a futures smart trade. The user sees its size in the coin (`displayed…`). For coin-margined
 * pairs, the exchange trades dollars instead, so the request needs another size, on another pair (`traded…`).
 */
const ReducePosition = ({ order, onDone }: BotFormProps) => {
  const st = useStr();
  const num = useNum();
  const [amount, setAmount] = useChoice('amount', '');
  /** Whether the user prefers a slider or buttons. */
  const kind = useAppPreferences('percentageRateSetting');
  // The unrealized profit depends on the price.
  const liveTrade = useBotWithProfit(order.id)?.exchangeFSTOrder;
  // Without a displayed position the size is NaN, which carries through the calculations below:
  // the picker is disabled, the sheet gets no maximum and its preview has no info.
  const { pair, positionSize } = order.exchangeFSTOrder?.displayed ?? {
    pair: order,
    positionSize: Number.NaN,
  };
  const displayedPair = useSymbolWithDefault(`${pair.base}/${pair.quote}`);
  const tradedPair = useSymbolWithDefault(order.symbol);
  const displayedSize = new SafeDecimal(positionSize).abs();
  const coin = coinName(pair.base);
  const decimals = displayedPair.amount;
  const balance = displayedSize.isNaN() ? 0 : displayedSize.toFixed();
  const { share, setShare } = useAmountAndShare({ text: amount, onChange: setAmount, decimals }, { balance });
  // The fraction carries the amount from one unit to the other. Reducing 0.2 of a displayed 0.5
  // gives 0.4, so a traded size of 25000 yields a quantity of 10000.
  const reducedFraction = new SafeDecimal(amount).div(displayedSize);
  const isTyped = reducedFraction.greaterThan(0);
  const tradedSize = tradedSizeOf(order);
  const tradedQuantity = tradedSize
    .times(reducedFraction)
    .toDecimalPlaces(tradedPair.amount, SafeDecimal.ROUND_HALF_UP);
  // Compared after rounding, so a typed amount below the maximum can count as closing everything.
  // With a traded size of 3 and no decimals, 90% is 2.7, which rounds to 3.
  const closesAll = tradedQuantity.greaterThanOrEqualTo(tradedSize);
  // Taker fee for closing the entire position at the latest price. An unknown price or fee rate
  // makes it NaN, and the profit with it, instead of showing a profit without the fee.
  const closingFee = tradedSize
    .times(orNaN(useLatestPrice(order)))
    .times(orNaN(useKnownFeeRate(order.symbol)?.taker));
  // Both profit and fee cover the whole position until this last factor scales them together: a
  // profit of 50 with a fee of 10, reduced by 0.4, gives 16.
  const profit = new SafeDecimal(orNaN(liveTrade?.unRealizedProfit)).minus(closingFee).times(reducedFraction);
  const send = async () => {
    // Without a position the bot ends, which has its own confirmation.
    if (closesAll) {
      // This form is dismissed before the closing one opens, and no reduction is sent.
      onDone();
      showClose(order);
      return;
    }
    // The request takes the rounded traded quantity, not the typed amount, which may be in another
    // unit.
    const outcome = await reduceSmartTrade(order, tradedQuantity, reportOutcome($st('bot_reduce_done')));
    if (mayHaveSucceeded(outcome)) onDone();
  };
  return (
    <AmountSheet
      id={order.id}
      title={st('bot_reduce_title')}
      onClose={onDone}
      amount={{
        label: st('bot_reduce_amount'),
        value: amount,
        onChange: setAmount,
        coin,
        decimals,
        max: displayedSize.isNaN() ? undefined : displayedSize.toFixed(),
        // Rounded to 0 in the traded coin, for which the server would close the whole position.
        problem:
          isTyped && !tradedQuantity.greaterThan(0)
            ? st('gf_reduce_position_reduce_too_small_error')
            : undefined,
      }}
      dedupeKey={{ quantity: tradedQuantity.toFixed() }}
      // The server has no preview: only the size of the position has to be known.
      preview={{ info: displayedSize.isNaN() ? undefined : { check_result: true }, isLoading: false }}
      rows={[
        { title: st('running_resume_position'), value: num(displayedSize, { precision: decimals, coin }) },
        {
          title: st('bot_reduce_part'),
          value: isTyped ? num(reducedFraction, { style: 'percent', precision: 2 }) : undefined,
        },
        currentPriceRow(order, displayedPair, futuresModeOf(order.base, order.quote)),
        {
          title: st('bot_reduce_pnl'),
          value: isTyped
            ? num(profit, {
                ...marginFormat(order.quote),
                coin: coinName(order.quote),
                sign: 'always',
              })
            : undefined,
        },
      ]}
      notes={[!closesAll && { text: st('bot_reduce_stays') }]}
      action={
        isTyped
          ? st('bot_reduce_button', { amount: num(amount, { precision: decimals, coin }) })
          : st('bot_reduce')
      }
      onSend={() => void send()}
    >
      <FractionPicker
        label={st('bot_reduce_amount')}
        {...{ share, kind }}
        disabled={!Number(balance)}
        onChange={setShare}
      />
    </AmountSheet>
  );
};
export default ReducePosition;
