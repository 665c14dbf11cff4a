import { useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { isPaused } from '@/bot/card/botState';
import { pauseGrid, usePauseResumeCheckInfo } from '@/bot/change/pause/pauseFuturesGrid';
import { numberFieldValue } from '@/bot/create/formNumbers';
import { isFullyHedgingByOrder } from '@/bot/futuresGrid/orderMode';
import { PauseResumeType } from '@/bot/futuresGrid/terms';
import { isPositive } from '@/bot/isPositive';
import { ChangeSheet } from '@/bot/screens/change/ChangeSheet';
import type { FuturesGridFormProps } from '@/bot/screens/change/futuresGridSheet';
import { useStopTexts } from '@/bot/screens/change/stops/useStopTexts';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { Notes } from '@/bot/screens/components/Notes';
import { TradedPrices } from '@/bot/screens/components/TradedPrices';
import { useLiquidationRows } from '@/bot/screens/components/useLiquidationRows';
import { reportOutcome } from '@/change/reportOutcome';
import { CheckBox } from '@/component/choice/CheckBox';
import { useChoice } from '@/component/form/FormScope';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { ParamsList } from '@/component/row/ParamsList';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import {
  parseInputPriceToReal,
  parseRealPriceToDisplay,
  tradedDecimals,
} from '@/market/coinMargined/inputPrice';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { priceFormat } from '@/market/pair/priceFormat';
import { useLatestPrice } from '@/market/ticker/latestPrice';
import { type Data, toOptionalText } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { draftKeyOf, pausePriceDrafts, type PausePrices } from './pausePriceDrafts';
import { previewWarnings } from './previewWarnings';

/** Returns which of the pause prices the latest price has already passed. The bot would then pause immediately. */
const passedSideOf = (
  latest: string | undefined,
  { grid, displayedPair }: Pick<FuturesGridFormProps, 'grid' | 'displayedPair'>,
  { upper, lower }: PausePrices,
) => {
  const currentPrice = parseRealPriceToDisplay(latest, displayedPair.precision, grid.mode);
  if (!currentPrice) return undefined;
  if (isPositive(upper) && new SafeDecimal(upper).lessThanOrEqualTo(currentPrice)) return 'upper';
  if (isPositive(lower) && new SafeDecimal(lower).greaterThanOrEqualTo(currentPrice)) return 'lower';
  return undefined;
};

/**
 * Pauses a futures grid, a bot that buys and sells at fixed price levels. It then stops trading, but keeps its position. The user
 * can pause it immediately, or set an upper and a lower price at which it pauses by itself.
 */
const FuturesPause = ({ order, grid, symbol, displayedPair, onDone }: FuturesGridFormProps) => {
  const st = useStr();
  const num = useNum();
  // The prices that the bot had when the sheet opened. Empty if it had none.
  const [savedPrices] = useState<PausePrices>(() => ({
    upper: numberFieldValue(grid.trigger_pause_price_up_for_ui),
    lower: numberFieldValue(grid.trigger_pause_price_down_for_ui),
  }));
  const draftKey = draftKeyOf(order.id, savedPrices);
  const [pausePrices, setPausePrices] = useState<PausePrices>(() => ({
    ...savedPrices,
    // Prices that were typed before the sheet was closed, but not sent.
    ...pausePriceDrafts.get(draftKey),
  }));
  const changePausePrice = (side: keyof PausePrices, text: string) => {
    setPausePrices({ ...pausePrices, [side]: text });
    pausePriceDrafts.set(draftKey, { ...pausePriceDrafts.get(draftKey), [side]: text });
  };
  // The first tab pauses now, the second one at a price.
  const [tab, setTab] = useChoice('time', pausePrices.upper || pausePrices.lower ? 1 : 0);
  const isAtPrice = tab === 1;
  const [keptStops, setKeptStops] = useChoice('keptStops', { keepsTakeProfit: true, keepsStopLoss: true });
  const stops = useStopTexts(order);
  const toTradedPrice = (price: string) => parseInputPriceToReal(price, tradedDecimals(symbol), grid.mode);
  // The user enters displayed prices, while the request needs those of the traded pair.
  const tradedUpper = toTradedPrice(pausePrices.upper);
  const tradedLower = toTradedPrice(pausePrices.lower);
  // The request needs `up` above `down`. Coin-margined pairs are displayed at 1 / traded price, so their displayed upper limit
  // is the lower one.
  const [up, down] =
    grid.mode === GridFuturesMode.coin_m ? [tradedLower, tradedUpper] : [tradedUpper, tradedLower];
  const requestedLimits = isAtPrice ? { up, down } : {};
  const preview = usePauseResumeCheckInfo(order, { type: PauseResumeType.pause, ...requestedLimits });
  const { info } = preview;
  const liquidation = useLiquidationRows({
    grid,
    displayedPair,
    ...preview,
    // By the time a pause price is reached, trades will have changed the position.
    titleAfter: isAtPrice ? undefined : st('bot_pause_liquidation'),
  });
  const hasNoPrice = isAtPrice && !isPositive(pausePrices.upper) && !isPositive(pausePrices.lower);
  const latest = useLatestPrice(order);
  const passedSide = isAtPrice ? passedSideOf(latest, { grid, displayedPair }, pausePrices) : undefined;

  // Changes that the user has scheduled for a certain price. The pause cancels neither, but a paused bot rejects reductions.
  const [pendingAddition]: readonly Data[] = grid.invest_in_triggers;
  const [pendingReduction]: readonly Data[] = grid.invest_out_triggers;
  const triggerPriceOf = ({ condition_for_ui }: Data) =>
    num(toOptionalText(condition_for_ui), {
      ...priceFormat(displayedPair),
      coin: displayedPair.quoteDisplay,
    });

  const reportPause = reportOutcome(
    st(isAtPrice ? 'grid_position_pause_set_successfully' : 'grid_position_pause_succeeded'),
  );
  const pause = () =>
    pauseGrid(order, { ...requestedLimits, ...keptStops }, (outcome) => {
      if (outcome.status === 'accepted') pausePriceDrafts.delete(draftKey);
      reportPause(outcome);
    });
  const priceField = (side: keyof PausePrices, label: string) => (
    <TradeInputV2
      label={label}
      value={pausePrices[side]}
      onTextChanged={(text) => changePausePrice(side, text)}
      precision={displayedPair.precision}
      suffix={displayedPair.quoteDisplay}
      isError={passedSide === side}
    />
  );
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('bot_pause_title')}
      action={st(isAtPrice ? 'bot_pause_set' : 'bot_pause')}
      alreadyDoneText={isPaused(order) && st('grid_position_pause_succeeded')}
      isDisabled={hasNoPrice || passedSide !== undefined || !info?.check_result}
      onSend={pause}
    >
      <SliderTopBar
        items={[{ title: st('bot_now') }, { title: st('bot_at_price') }]}
        index={tab}
        onSelected={setTab}
      />
      {isAtPrice && (
        <>
          {priceField('upper', st('bot_pause_upper'))}
          {priceField('lower', st('bot_pause_lower'))}
          <TradedPrices mode={grid.mode} prices={[tradedLower, tradedUpper]} displayedPair={displayedPair} />
          <Notes
            notes={[
              passedSide !== undefined && {
                text: st(passedSide === 'upper' ? 'bot_pause_upper_passed' : 'bot_pause_lower_passed'),
                isWarning: true,
              },
            ]}
          />
        </>
      )}
      {stops.hasTakeProfit && (
        <CheckBox
          checked={keptStops.keepsTakeProfit}
          label={st('bot_pause_keeps_tp', { level: stops.tp })}
          onPress={(keepsTakeProfit) => setKeptStops({ ...keptStops, keepsTakeProfit })}
        />
      )}
      {stops.hasStopLoss && (
        <CheckBox
          checked={keptStops.keepsStopLoss}
          label={st('bot_pause_keeps_sl', { level: stops.sl })}
          onPress={(keepsStopLoss) => setKeptStops({ ...keptStops, keepsStopLoss })}
        />
      )}
      <ParamsList data={[currentPriceRow(order, displayedPair, grid.mode), ...liquidation]} />
      <Notes
        notes={[
          ...previewWarnings(preview),
          pendingAddition && {
            text: st('bot_pause_addition', {
              amount: num(toOptionalText(pendingAddition.quote_investment), { coin: symbol.quoteDisplay }),
              price: triggerPriceOf(pendingAddition),
            }),
          },
          pendingReduction && {
            text: st('bot_pause_reduction', { price: triggerPriceOf(pendingReduction) }),
          },
          // A fully hedged grid has no orders.
          !isFullyHedgingByOrder(order) && { text: st('bot_pause_futures_note') },
        ]}
      />
    </ChangeSheet>
  );
};
export default FuturesPause;
