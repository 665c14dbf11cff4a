/*
 * Shows the sheet that pauses a futures grid, either at once or when a price is reached.
 * `usePausePrices` holds the entered prices, whose drafts outlive the sheet, and converts them
 * into `tradedLimits`. The selected tab decides whether these limits take part; if so, the same
 * ones go into the server's preview and into the request. The preview in turn feeds the button,
 * the liquidation rows and the warnings. An accepted request deletes the draft before the outcome
 * is reported.
 */
import { type FormatNum, useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { isPaused } from '@/bot/card/botState';
import { pauseGrid, usePauseResumeCheckInfo } from '@/bot/change/pause/pauseFuturesGrid';
import { isFullyHedgingByOrder } from '@/bot/futuresGrid/orderMode';
import { PauseResumeType } from '@/bot/futuresGrid/terms';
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
import { priceFormat } from '@/market/pair/priceFormat';
import { type Data, toOptionalText } from '@/network/answer/fields';
import type { PausePrices } from './pausePriceDrafts';
import { previewWarnings } from './previewWarnings';
import { usePausePrices } from './usePausePrices';

/**
 * Notes about changes that the user has scheduled for a certain price. The pause cancels neither, but a paused bot rejects
 * reductions.
 */
const pendingChangeNotes = (
  { grid, symbol, displayedPair }: Pick<FuturesGridFormProps, 'grid' | 'symbol' | 'displayedPair'>,
  num: FormatNum,
) => {
  // Only the first entry of each list gets a note. An empty list yields `undefined` here, which
  // switches off the matching note below.
  const [pendingAddition]: readonly Data[] = grid.invest_in_triggers;
  const [pendingReduction]: readonly Data[] = grid.invest_out_triggers;
  // Trigger prices are in the quote coin of the displayed pair, while the added amount below is in
  // that of `symbol`. The two pairs can differ for coin-margined grids, so they must not be
  // swapped.
  const triggerPriceOf = ({ condition_for_ui }: Data) =>
    num(toOptionalText(condition_for_ui), {
      ...priceFormat(displayedPair),
      coin: displayedPair.quoteDisplay,
    });
  return [
    pendingAddition && {
      text: $st('bot_pause_addition', {
        amount: num(toOptionalText(pendingAddition.quote_investment), { coin: symbol.quoteDisplay }),
        price: triggerPriceOf(pendingAddition),
      }),
    },
    pendingReduction && {
      text: $st('bot_pause_reduction', { price: triggerPriceOf(pendingReduction) }),
    },
  ];
};

/**
 * Pauses a futures grid, a bot that buys and sells at fixed price levels. It then stops trading, but keeps its position. The user
 * can pause it immediately, or set an upper and a lower price at which it pauses by itself.
 */
const FuturesPause = (props: FuturesGridFormProps) => {
  const { order, grid, displayedPair, onDone } = props;
  const st = useStr();
  const num = useNum();
  const { prices, setPrice, deleteDraft, hasPrice, passedSide, tradedLimits } = usePausePrices(props);
  // The first tab pauses now, the second one at a price.
  const [tab, setTab] = useChoice('time', prices.upper || prices.lower ? 1 : 0);
  const isAtPrice = tab === 1;
  // Both stops are kept unless the user unticks them. A stop that the bot lacks has no checkbox,
  // so its flag stays `true` and is still sent.
  const [keptStops, setKeptStops] = useChoice('keptStops', { keepsTakeProfit: true, keepsStopLoss: true });
  const stops = useStopTexts(order);
  // Prices typed on the second tab survive a switch to the first one, but must not reach the
  // request from there: the empty object adds neither `up` nor `down`.
  const requestedLimits = isAtPrice ? tradedLimits : {};
  // Asks about the same limits that `pause` sends, so that the answer applies to the actual
  // request. The choice of stops is not part of the question.
  const preview = usePauseResumeCheckInfo(order, { type: PauseResumeType.pause, ...requestedLimits });
  const liquidation = useLiquidationRows({
    grid,
    displayedPair,
    ...preview,
    // By the time a pause price is reached, trades will have changed the position.
    titleAfter: isAtPrice ? undefined : st('bot_pause_liquidation'),
  });
  // One positive price is enough, but neither may have been passed. At a displayed price of
  // 60,000, an upper price of 70,000 with an empty lower one is valid, whereas an upper price of
  // exactly 60,000 already counts as passed. The first tab ignores the fields entirely.
  const isPriceInvalid = isAtPrice && (!hasPrice || passedSide !== undefined);
  const reportPause = reportOutcome(
    st(isAtPrice ? 'grid_position_pause_set_successfully' : 'grid_position_pause_succeeded'),
  );
  const pause = () =>
    pauseGrid(order, { ...requestedLimits, ...keptStops }, (outcome) => {
      // After any other outcome the draft stays, so the user finds the typed prices again on
      // reopening the sheet. An accepted immediate pause deletes it too, even if the prices were
      // never sent.
      if (outcome.status === 'accepted') deleteDraft();
      reportPause(outcome);
    });
  // Called as a function rather than rendered as a component: a component type created here would
  // be new on each render, and React would remount the input, which loses the focus while typing.
  // If both prices have been passed, only the upper field is marked, since `passedSide` names a
  // single side and the upper one is checked first.
  const priceField = (side: keyof PausePrices, label: string) => (
    <TradeInputV2
      label={label}
      value={prices[side]}
      onTextChanged={(text) => setPrice(side, text)}
      precision={displayedPair.precision}
      suffix={displayedPair.quoteDisplay}
      isError={passedSide === side}
    />
  );
  // The button stays disabled until the preview has arrived with a positive `check_result`, so a
  // loading or failed preview blocks sending as well.
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('bot_pause_title')}
      action={st(isAtPrice ? 'bot_pause_set' : 'bot_pause')}
      alreadyDoneText={isPaused(order) && st('grid_position_pause_succeeded')}
      isDisabled={isPriceInvalid || !preview.info?.check_result}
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
          {/* Only visible for coin-margined pairs, whose displayed lower price comes from `up`. */}
          <TradedPrices
            mode={grid.mode}
            prices={[tradedLimits.up, tradedLimits.down]}
            displayedPair={displayedPair}
          />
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
          ...pendingChangeNotes(props, num),
          // A fully hedged grid has no orders.
          !isFullyHedgingByOrder(order) && { text: st('bot_pause_futures_note') },
        ]}
      />
    </ChangeSheet>
  );
};
export default FuturesPause;
