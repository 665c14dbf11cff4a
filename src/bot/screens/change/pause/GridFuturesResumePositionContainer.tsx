/*
 * Shows the sheet that resumes a paused futures grid, along with the position and liquidation
 * price to expect afterwards. The server's preview supplies these estimates and enables the
 * button. On sending, `resumeGrid` receives a callback that asks for a confirmation if stops have
 * been reached; whether that callback ran decides which success message is reported. Position
 * sizes pass through `positionText`, which turns them into the direction of the displayed pair.
 */
import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { isPaused } from '@/bot/card/botState';
import { resumeGrid, usePauseResumeCheckInfo } from '@/bot/change/pause/pauseFuturesGrid';
import type { StopName } from '@/bot/futuresGrid/stopEntry';
import { PauseResumeType } from '@/bot/futuresGrid/terms';
import { ChangeSheet } from '@/bot/screens/change/ChangeSheet';
import type { FuturesGridFormProps } from '@/bot/screens/change/futuresGridSheet';
import { useStopTexts } from '@/bot/screens/change/stops/useStopTexts';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { Notes } from '@/bot/screens/components/Notes';
import { botRangeText } from '@/bot/screens/components/rangeText';
import { useLiquidationRows } from '@/bot/screens/components/useLiquidationRows';
import { reportOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';
import { ParamsList } from '@/component/row/ParamsList';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { previewWarnings } from './previewWarnings';

/** Asks whether to resume the bot although the price has reached these stops, which end it at once. */
const confirmEnd = (stops: readonly StopName[]) => {
  // Any name other than `stop-loss` gets the take-profit text. The names keep the order of `stops`
  // and are joined with commas for the dialog.
  const names = stops.map((name) => $st(name === 'stop-loss' ? 'running_stop_sl' : 'word_take_profit'));
  return AlertOb({
    title: $st('running_resume_title'),
    content: $st('running_resume_stops_reached', { stops: names.join(', ') }),
    okText: $st('running_resume_button'),
  });
};

/** Resumes a paused futures grid. */
const GridFuturesResumePositionContainer = ({
  order,
  grid,
  symbol,
  displayedPair,
  onDone,
}: FuturesGridFormProps) => {
  const st = useStr();
  const num = useNum();
  const preview = usePauseResumeCheckInfo(order, { type: PauseResumeType.resume });
  const { info, isLoading } = preview;
  const stops = useStopTexts(order);
  // `titleAfter` is set in every case here, whereas the pause sheet omits it for a pause at a
  // price.
  const liquidation = useLiquidationRows({
    grid,
    displayedPair,
    ...preview,
    titleAfter: st('running_resume_liquidation'),
  });
  const resume = () => {
    // A plain variable per attempt, not React state: each press starts again with `false`, and the
    // outcome callback reads the current value instead of one captured during a render.
    let endsNow = false;
    /** Only called if the price has reached a stop, which ends the bot as soon as it is resumed. */
    const askToEnd = (reachedStops: readonly StopName[]) => {
      // Set before the dialog opens, so it doesn't depend on the answer.
      endsNow = true;
      return confirmEnd(reachedStops);
    };
    // `reportOutcome` is called inside the callback, because `endsNow` is only settled once
    // `askToEnd` has had its chance to run. Built beforehand, it would use the "resumed" message
    // in every case.
    return resumeGrid(order, askToEnd, (outcome) =>
      // The message "resumed" would be wrong for a bot that ends at once.
      reportOutcome(endsNow ? undefined : $st('running_resume_done'))(outcome),
    );
  };
  // Coin-margined grids trade dollars: what is short in the traded pair is long in the displayed one.
  const displayedSign = grid.mode === GridFuturesMode.coin_m ? -1 : 1;
  // For a coin-margined grid, a size of -500 becomes -500 × -1 = 500; in other modes it stays
  // -500. `undefined`, as before the preview has loaded, is passed on, since it can't be turned
  // into a decimal.
  const positionText = (size?: string | number) =>
    size === undefined
      ? undefined
      : num(new SafeDecimal(size).times(displayedSign), {
          precision: symbol.amount,
          coin: symbol.baseDisplay,
        });
  // Only the rows that depend on the preview show a loading state; the current position comes from
  // `grid` and is there at once. As with pausing, the button needs a positive `check_result`.
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('running_resume_title')}
      action={st('running_resume_button')}
      alreadyDoneText={!isPaused(order) && st('running_resume_done')}
      isDisabled={!info?.check_result}
      onSend={resume}
    >
      <ParamsList
        data={[
          {
            title: st('bot_grid_confirm_range'),
            value: botRangeText(order, num, displayedPair, grid.lowForUI, grid.highForUI),
          },
          currentPriceRow(order, displayedPair, grid.mode),
          { title: st('running_resume_position'), value: positionText(grid.position) },
          {
            title: st('running_resume_position_after'),
            value: positionText(info?.estimate_position_after),
            isLoading,
          },
          { title: st('word_take_profit'), value: stops.tp },
          { title: st('running_stop_sl'), value: stops.sl },
          ...liquidation,
        ]}
      />
      <Notes notes={[...previewWarnings(preview), { text: st('running_trades_note') }]} />
    </ChangeSheet>
  );
};
export default GridFuturesResumePositionContainer;
