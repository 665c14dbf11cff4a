/*
 * Lets the user enter a new trigger price for a waiting futures grid and checks it before sending.
 * The entered text is kept as displayed and converted to the traded price on each render. The
 * displayed price is compared with the grid's stops, while the traded one is used to detect a
 * change, to query the investment limits and to send the request. The button needs a changed
 * price, a known current price, loaded limits and no problem.
 */
import { useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { isAwaitingTrigger } from '@/bot/card/botState';
import { changeTriggerPrice } from '@/bot/change/start/startFuturesGrid';
import { numberFieldValue } from '@/bot/create/formNumbers';
import { isCoveredByCoins } from '@/bot/futuresGrid/orderMode';
import { useGridV4FuturesTradeInfo } from '@/bot/futuresGrid/tradeInfo';
import { isPositive } from '@/bot/isPositive';
import { ChangeSheet } from '@/bot/screens/change/ChangeSheet';
import type { FuturesGridFormProps } from '@/bot/screens/change/futuresGridSheet';
import { useStopTexts } from '@/bot/screens/change/stops/useStopTexts';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { Notes } from '@/bot/screens/components/Notes';
import { botRangeText } from '@/bot/screens/components/rangeText';
import { TradedPrices } from '@/bot/screens/components/TradedPrices';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { ParamsList } from '@/component/row/ParamsList';
import { toast } from '@/component/toast/toast';
import { parseInputPriceToReal, tradedDecimals } from '@/market/coinMargined/inputPrice';
import { useHasPrice } from '@/market/ticker/latestPrice';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isRejection } from '@/network/request/isRejection';
import { getEditTriggerPriceTpslErrorMsg } from './triggerProblem';

/**
 * Replaces the error text only for outcomes that `isRejection` recognizes. Everything else,
 * success included, goes through `reportOutcome`.
 */
const reportTriggerChange = (outcome: ChangeOutcome) => {
  // Errors found by the app itself are more specific.
  if (outcome.status === 'rejected' && isRejection(outcome.error))
    toast($st('grid_futures_edit_trigger_on_fail'));
  else reportOutcome($st('grid_futures_edit_trigger_on_success'))(outcome);
};

/** Changes the trigger price of a waiting futures grid. */
const GridFuturesEditTriggerPrice = ({
  order,
  grid,
  symbol,
  displayedPair,
  onDone,
}: FuturesGridFormProps) => {
  const st = useStr();
  const num = useNum();
  // `condition` is the trigger price as traded, `conditionForUI` as displayed: coin-margined pairs trade at 1 ÷ this price.
  const [enteredPrice, setEnteredPrice] = useState(() => numberFieldValue(grid.conditionForUI));
  // Without a current price, it's unknown whether the price has to rise or fall to the trigger, which the request contains.
  const hasPrice = useHasPrice(order);
  const stops = useStopTexts(order);
  // For a coin-margined pair, an entered 50000 is traded as 1 ÷ 50000 = 0.00002. The result is
  // undefined if the text yields no price.
  const tradedPrice = parseInputPriceToReal(enteredPrice, tradedDecimals(symbol), grid.mode);
  // Compared as decimals, since texts can differ for the same number: 1.50 equals 1.5 and is no
  // change. Text without a price also counts as unchanged, which keeps the button disabled.
  const isPriceChanged = tradedPrice !== undefined && !new SafeDecimal(tradedPrice).equals(grid.condition);
  // Only a changed price asks for limits, with the grid's other parameters as they are, because
  // the permitted investment is checked for the grid as it would open at the new price. While
  // `limits.data` is missing, the button stays disabled.
  const limits = useGridV4FuturesTradeInfo(
    isPriceChanged
      ? {
          base: order.base,
          quote: order.quote,
          top: grid.high,
          bottom: grid.low,
          row: grid.number,
          grid_type: grid.gridType ?? 'arithmetic',
          trend: grid.trend,
          leverage: grid.leverage,
          quote_investment: grid.quote_investment,
          extra_margin: isPositive(grid.extra_margin),
          extra_margin_amount: grid.extra_margin,
          is_hedging: isCoveredByCoins(grid),
          cate_type: grid.cate_type,
          // The grid opens at its trigger price.
          open_price: tradedPrice,
          condition: tradedPrice,
        }
      : undefined,
  );
  const { min_investment: minInvestment, max_investment: maxInvestment } = limits.data ?? {};
  const investment = new SafeDecimal(grid.quote_investment);
  // The limits themselves are allowed: with a minimum of 100 and a maximum of 500, investments of
  // 100 and 500 pass, while 99 and 501 don't. A limit that isn't positive is skipped.
  const isOutsideLimits =
    (isPositive(maxInvestment) && investment.greaterThan(maxInvestment)) ||
    (isPositive(minInvestment) && investment.lessThan(minInvestment));
  // The first problem found is the only one shown, so the order matters: an empty field gets its
  // own text instead of the one about numbers above 0.
  const problemOf = () => {
    if (enteredPrice === '') return st('grid_futures_edit_trigger_error_empty');
    if (!isPositive(enteredPrice)) return st('input_number_greater_than_0');
    // Takes the price as entered, not `tradedPrice`, because the grid's stops are read from its
    // fields for display. Mixing the two would compare a price with a reciprocal for coin-margined
    // pairs.
    const stopProblem = getEditTriggerPriceTpslErrorMsg(enteredPrice, grid);
    return stopProblem ?? (isOutsideLimits ? st('grid_futures_edit_trigger_on_error') : undefined);
  };
  const problem = problemOf();
  // Without a traded price the button is already disabled, so this check mainly narrows the type
  // for `changeTriggerPrice`.
  const send = () =>
    tradedPrice === undefined ? undefined : changeTriggerPrice(order, tradedPrice, reportTriggerChange);
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('word_trigger_price')}
      action={st('running_trigger_button')}
      alreadyDoneText={!isAwaitingTrigger(order) && st('running_start_done')}
      isDisabled={!isPriceChanged || !hasPrice || problem !== undefined || !limits.data}
      onSend={send}
    >
      <TradeInputV2
        label={st('word_trigger_price')}
        value={enteredPrice}
        onTextChanged={setEnteredPrice}
        precision={displayedPair.precision}
        suffix={displayedPair.quoteDisplay}
        isError={problem !== undefined}
      />
      <TradedPrices mode={grid.mode} prices={[tradedPrice]} displayedPair={displayedPair} />
      <Notes
        notes={[
          problem !== undefined && { text: problem, isWarning: true },
          limits.error !== null &&
            limits.error !== undefined && { text: st('running_check_failed'), isWarning: true },
        ]}
      />
      <ParamsList
        data={[
          currentPriceRow(order, displayedPair, grid.mode),
          {
            title: st('bot_grid_confirm_range'),
            value: botRangeText(order, num, displayedPair, grid.lowForUI, grid.highForUI),
          },
          { title: st('word_take_profit'), value: stops.tp },
          { title: st('running_stop_sl'), value: stops.sl },
        ]}
      />
    </ChangeSheet>
  );
};
export default GridFuturesEditTriggerPrice;
